#pragma once

// Ends the cooldowns of all other abilities.

#include "combat/abilities/Ability.h"

namespace velmora {

class Reboot : public Ability {
public:
    void Fields(engine::FieldList&) {}
    void SetAbilityValue(double) override {}
    double GetFinalAbilityValue(double) const override { return 0; }

protected:
    void Begin() override;
};

}  // namespace velmora
