#pragma once

// The shot of nearly every gun: a bullet or a missile that follows its target along a curve. It hits only
// that target and flies through everything else. When the target is gone, it may look for another one.
//
//     shot->SetDamage(damage, isCrit);
//     shot->SetSpeed(80);
//     shot->SetStartPath({muzzle, muzzle + direction});
//     shot->SetDamageContext(context);
//     target.AddFutureDamage(shot->Damage(), context);
//     shot->SetTarget(target, true);

#include <initializer_list>
#include <vector>

#include "combat/Destructible.h"
#include "combat/projectiles/Projectile.h"
#include "combat/projectiles/Trail.h"

namespace velmora {

class MissileProjectile : public Projectile {
public:
    void Fields(engine::FieldList& f) {
        Projectile::Fields(f);
        f(FIELDS(TrailAnchor, NoRetargeting, IsVampire, HealthFactor));
    }

    bool NoRetargeting = false;
    bool IsVampire = false;
    double HealthFactor = 0;  // with IsVampire: the part of the damage that heals the player's ship

    /// The path out of the muzzle. At its end the shot turns to its target, or flies straight on without one.
    void SetStartPath(std::initializer_list<engine::vec3> points);
    /// For an enemy, the caller must have reserved the damage with AddFutureDamage. Shots at the player's
    /// ship don't reserve any.
    void SetTarget(Destructible& newTarget, bool mayFindOthers);
    void SetSearchNewTarget(bool may) { searchNewTarget = may; }

    void Disarm() override;
    void Update_internal(float seconds) override;
    void OnContact(engine::Collider& own, engine::Collider& other) override;
    void OnCreate() override;
    void Reset() override;
    void onObjectReleased(engine::Object& released) override;

private:
    void OnTargetLost(Destructible& lost);
    void DropTarget();
    void GiveUpReservation();
    void FindTarget();
    void RestartPath();
    bool HasReachedTarget();
    void FollowTarget();
    void FlyOn(float seconds);
    void FlyTo(const engine::vec3& place);
    void Hit(engine::Collider& touched);
    void OnHit(IDamageable& hit, double damage, DamageContext context) override;

    engine::Ref<engine::Object> TrailAnchor;  // where the trail begins; else at the shot itself
    engine::Ref<Trail> trail;

    engine::Ref<Destructible> target;
    const engine::Collider* knownCollider = nullptr;  // the target's; only compared, may be destroyed
    bool hasReservation = false;
    bool searchNewTarget = true;
    bool targetsPlayer = false;

    std::vector<engine::vec3> startPath;
    float elapsedTime = 0;  // seconds on the current path
    engine::vec3 lastDirection{0, 0, 1};
    bool continuesPath = false;  // the next target is added to the current path
};

}  // namespace velmora
