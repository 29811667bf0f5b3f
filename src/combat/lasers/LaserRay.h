#pragma once

// One beam of a LaserWeapon. It follows its target, and keeps its direction when the target is gone. Each
// activation draws one random number for dodging, so a dodged beam does no damage until the next activation.

#include "combat/lasers/LaserBeam.h"
#include "combat/visuals/ParticleList.h"

namespace velmora {

class LaserRay : public LaserBeam {
public:
    enum class TargetMode { Static, Follow };
    enum class LaserTargetType { Enemy, Player };

    void Fields(engine::FieldList& f);

    void Activate();
    /// A beam that is still fading in finishes that first.
    void Deactivate();

    /// Sets the target and turns to it immediately.
    void TurnTo(Destructible& newTarget);
    void SetDamage(double perSecond, bool crit) { damage = perSecond, isCrit = crit; }
    void SetWidth(float newWidth) { width = newWidth; }
    void SetTargetMode(TargetMode mode) { targetMode = mode; }
    void SetTargetType(LaserTargetType type) { targetType = type; }
    /// Aims from this object's position instead of the beam's own; null switches back.
    void UseTargetPoint(engine::Object* point) { targetPoint = point; }

    void OnUpdate() override;
    void Reset() override;
    void onObjectReleased(engine::Object& released) override;

private:
    enum class State { Inactive, Active, PendingActive, PendingShutdown };

    void OnFadeEnded();
    void FollowTarget(float degrees);
    engine::vec3 AimOrigin() const;
    void Burn(float seconds);

    ParticleList particles;
    bool IsVampire = false;  // heals the player's ship by HealthFactor times its damage
    double HealthFactor = 0;

    double damage = 0;  // per second
    bool isCrit = false;
    TargetMode targetMode = TargetMode::Static;
    LaserTargetType targetType = LaserTargetType::Enemy;
    engine::Ref<engine::Object> targetPoint;
    State state = State::Inactive;
    bool scheduledDeactivate = false;
    DamageContext damageContext{WeaponType::Laser};
};

}  // namespace velmora
