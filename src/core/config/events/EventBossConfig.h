#pragma once

// The bosses of an event, each stronger than the one before.

#include "core/assets/WeakReference.h"
#include "core/texts/LocalizableTextProperty.h"
#include "engine/Record.h"
#include "engine/graphics/Sprite.h"

namespace velmora {

class LevelBackgroundConfig;

struct EventBossEntry {
    LocalizableTextProperty Name;
    int32_t Sector = 0;  // it is as strong as the boss of that sector
    int32_t XP = 0;      // event points for destroying it
    WeakCommandGroupReference BossGroup;
    WeakSpriteReference BossImage;

    void Fields(auto& f) {
        f.Required(FIELDS(Name, Sector, XP, BossGroup));
        f(FIELDS(BossImage));
    }
};

class EventBossConfig : public engine::Record, public IHasWeakReference {
public:
    void Fields(engine::FieldList& f);
    void Check(std::vector<std::string>& complaints) const override;
    std::vector<AnyWeakReference> GetWeakReferences() const override;
    /// Progress counts from 1; after the last boss, that one is repeated. Null when there are no bosses.
    const EventBossEntry* GetBossentry(int32_t progress) const;

    std::shared_ptr<LevelBackgroundConfig> Background;
    std::vector<EventBossEntry> Bosses;
};

}  // namespace velmora
