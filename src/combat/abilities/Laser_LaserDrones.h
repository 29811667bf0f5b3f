#pragma once

// A ring of drones that flies in from behind the ship, rotates in front of it, and explodes after LifeTime.

#include <vector>

#include "combat/abilities/Ability.h"
#include "combat/abilities/Drone.h"
#include "core/easing/Glide.h"

namespace velmora {

class Laser_LaserDrones : public Ability, public ISanityCheck {
public:
    void Fields(engine::FieldList& f);
    void Check(std::vector<std::string>& complaints) const override;

    /// The damage per second of each drone, not of all together.
    void SetAbilityValue(double value) override;
    double GetFinalAbilityValue(double value) const override;
    void SetCritStats(double chance, double factor) override;

    void OnUpdate() override;

protected:
    void Begin() override;

private:
    void BlowUp();

    double DPSFactor = 1;
    float LifeTime = 10;                            // seconds
    engine::Ref<engine::Object> RotationTransform;  // carries the drones
    float RotationSpeed = 45;                       // degrees a second
    std::vector<engine::Ref<Drone>> Drones;
    std::vector<std::shared_ptr<engine::Template>> Explosions;  // one is chosen at random for each drone

    float timeElapsed = 0;
    util::Glide distance;
};

}  // namespace velmora
