#pragma once

// Slows down everything but the player's ship and shots, and covers the screen with an overlay.

#include "combat/abilities/Ability.h"

namespace velmora {

class ChronoStop : public Ability {
public:
    void Fields(engine::FieldList& f) { f(FIELDS(Duration, FX)); }

    void SetAbilityValue(double) override {}
    /// The duration in seconds.
    double GetFinalAbilityValue(double) const override { return Duration; }

    void OnUpdate() override;
    void OnDeactivate() override;

protected:
    void Begin() override;

private:
    void LetGo();

    float Duration = 5;                    // seconds of the player's time
    std::shared_ptr<engine::Template> FX;  // an overlay
    bool isHolding = false;
    float timeLeft = 0;
};

}  // namespace velmora
