#pragma once

// An achievement: something the player does through the whole game, rewarded at ten ranks.

#include "core/AchievementTypes.h"
#include "core/HasUUID.h"
#include "core/assets/WeakReference.h"
#include "core/texts/LocalizableTextProperty.h"
#include "engine/Record.h"
#include "engine/graphics/Sprite.h"

namespace velmora {

class AchievementConfig : public engine::Record, public HasUUID, public IHasWeakReference {
public:
    struct AchievementEntry {
        double Value = 0;         // the count that this rank needs
        int32_t Crystals = 0;     // for players of the first versions
        int32_t Crystals_v2 = 0;  // for all others
        bool IsExternal = false;  // also an achievement of the store's game service
        std::string GoogleId;

        void Fields(auto& f) {
            f.Required(FIELDS(Value));
            f(FIELDS(Crystals));
            f.Required(FIELDS(Crystals_v2));
            f(FIELDS(IsExternal, GoogleId));
        }
    };

    void Fields(engine::FieldList& f);
    void Check(std::vector<std::string>& complaints) const override;
    const std::string& GetUUID() const override { return Id; }
    std::vector<AnyWeakReference> GetWeakReferences() const override { return {Sprite}; }

    /// None for a rank that doesn't exist.
    const AchievementEntry* getEntryByRank(AchievementRank rank) const;
    double GetValue(AchievementRank rank) const;
    bool isExternal(AchievementRank rank) const;
    std::string GetGoogleId(AchievementRank rank) const;
    /// In crystals, by the version of the economy that the player has. Implemented in src/rules.
    int32_t GetReward(AchievementRank rank) const;

    std::string Id;
    AchievementType Type = AchievementType::None;
    int32_t SortOrder = 0;
    WeakSpriteReference Sprite;
    LocalizableTextProperty Name;
    LocalizableTextProperty Description;
    std::array<AchievementEntry, 10> Ranks;  // from Bronce1 on
};

}  // namespace velmora
