#pragma once

// One of the ship's laser drones. It fires at one random enemy after another, with a short pause between
// them.

#include "combat/lasers/LaserWeapon.h"
#include "core/scene/CachedCamera.h"

namespace velmora {

class Drone : public engine::Component, public IPoolingAware {
public:
    using Needs = LaserWeapon;

    void SetDPS(double dps) { weapon->SetDPS(dps); }
    void SetCritStats(double chance, double factor) { weapon->SetCritStats(chance, factor); }
    void Activate();

    void OnCreate() override { weapon = Get<LaserWeapon>(); }
    void OnUpdate() override;
    void Reset() override;
    void onObjectReleased(engine::Object&) override { ForgetTarget(); }

private:
    void FindTarget();
    void ForgetTarget();
    void LoseTarget();
    void OnTargetDied(Destructible& died);
    bool SeesTarget();

    engine::Ref<LaserWeapon> weapon;
    engine::Ref<Destructible> target;
    util::CachedCamera camera;
    bool active = false;
    bool isBurning = false;
    float waitTimer = 0;  // seconds until the next beam
};

}  // namespace velmora
