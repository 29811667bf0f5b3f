#pragma once

// One number that grows from sector to sector, such as the health of bosses.

#include "core/balancing/BalancingFormula.h"
#include "core/conditions/GameConditionList.h"
#include "engine/Record.h"

namespace velmora {

namespace balancing {
enum class SectorBalancingType : int32_t {
    EnemyHealth,
    EnemyCredits,
    EnemyCount,
    EnemyDPS,
    EnemyDamage,
    BossDPS,
    BossHealth,
    ImmediateMedKitCost,
    DarkMatter,
    DarkMatterMultiplicator,
    MissileStormCount,
};
}  // namespace balancing

class SectorBalancingConfig : public engine::Record {
public:
    void Fields(engine::FieldList& f) {
        f.Required(FIELDS(BalancingType, Balancing));
        f(FIELDS(Default, Conditions));
    }
    void Check(std::vector<std::string>& complaints) const override;

    balancing::SectorBalancingType BalancingType{};
    bool Default = false;  // used when no other record's conditions hold
    GameConditionList Conditions;
    balancing::BalancingFormula Balancing;
};

}  // namespace velmora
