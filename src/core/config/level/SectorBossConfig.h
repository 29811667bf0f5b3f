#pragma once

// Which boss an author wants to see at the end of which sector. The fight takes its bosses from the stretches
// of sectors (EnemyBlockConfig); the content check keeps this list in order.

#include "core/assets/WeakReference.h"
#include "engine/Record.h"

namespace velmora {

class SectorBossConfig : public engine::Record {
public:
    struct SectorBossEntry {
        int32_t Sector = 0;
        WeakCommandGroupReference BossReference;

        void Fields(auto& f) { f.Required("Sector", Sector), f("BossReference", BossReference); }
    };
    void Fields(engine::FieldList& f) { f.Required("bosses", bosses); }
    /// There may be one such list, with one boss for each of its sectors.
    void Check(std::vector<std::string>& complaints) const override;

    std::vector<SectorBossEntry> bosses;
};

}  // namespace velmora
