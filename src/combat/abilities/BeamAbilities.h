#pragma once

// Abilities that fire a set of pulsing beams for a while. They are over when the last pulse has faded.

#include <vector>

#include "combat/abilities/Ability.h"
#include "combat/abilities/IonStormLaserRay.h"
#include "core/time/TimeManager.h"

namespace velmora {

class BeamAbility : public Ability {
public:
    void OnUpdate() override;

protected:
    void Begin() override;
    virtual TimeManager::Clock Clock() const { return TimeManager::Clock::Default; }

    std::vector<engine::Ref<IonStormLaserRay>> rays;
    float Duration = 5;  // seconds

private:
    enum class State { Disabled, Active, PendingShutDown };
    State state = State::Disabled;
    float timeLeft = 0;
};

/// Beams that move with the ship. Boosts for laser damage don't apply, and ResetAbilities doesn't end them.
class Laser_1 : public BeamAbility {
public:
    void Fields(engine::FieldList& f);
    void SetAbilityValue(double value) override;
    double GetFinalAbilityValue(double) const override { return 0; }  // the screens show no figure

protected:
    void Begin() override;
    bool EndsWithAllOthers() const override { return false; }

private:
    double DamageFactor = 1;
};

/// Like Laser_1, but the beams also rotate around the ship.
class Laser_Rotating : public Laser_1 {
public:
    void Fields(engine::FieldList& f) { Laser_1::Fields(f), f(FIELDS(RotationSpeed)); }
    void OnUpdate() override;
    void Reset() override;

private:
    float RotationSpeed = 90;  // degrees a second
    float rotationTimer = 0;
};

/// A storm in the middle of the field. Its duration is in real time, so it also runs out while the game is
/// paused.
class Laser_IonStorm : public BeamAbility {
public:
    void Fields(engine::FieldList& f);
    void SetAbilityValue(double value) override;
    double GetFinalAbilityValue(double value) const override;
    void SetCritStats(double chance, double factor) override;

protected:
    TimeManager::Clock Clock() const override { return TimeManager::Clock::Real; }

private:
    double DPSFactor = 1;
};

}  // namespace velmora
