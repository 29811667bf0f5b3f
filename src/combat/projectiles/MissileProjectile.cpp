/*
 * Moves a shot along a Catmull-Rom curve whose last point is the target's present position. Each
 * update drops a target that has become inactive, looks for a new one if there is none, tests for
 * a hit, and only then moves the shot and its trail. The position on the curve follows from speed
 * and elapsedTime, so both must fit the points in startPath. Damage reserved on an enemy has to be
 * given back once, either by GiveUpReservation or by the hit itself.
 */
#include "combat/projectiles/MissileProjectile.h"

#include <glm/geometric.hpp>
#include <utility>

#include "combat/enemies/EnemyManager.h"
#include "core/easing/CatmullRom.h"
#include "core/pools/PooledObjectManager.h"

namespace velmora {

using engine::vec3;

REGISTER_COMPONENT(MissileProjectile);

// ---- life ----

void MissileProjectile::OnCreate() {
    targetsPlayer = Owner().Layer() == engine::Layers::Id("EnemyProjectile");
    // Reset clears the path but keeps this memory, so adding points in flight seldom has to
    // allocate.
    startPath.reserve(16);
}

void MissileProjectile::Reset() {
    Projectile::Reset();
    elapsedTime = 0;
    startPath.clear();
    continuesPath = false;
}

void MissileProjectile::onObjectReleased(engine::Object& released) {
    // Must come before DropTarget, which forgets both the target and the reservation.
    GiveUpReservation();
    DropTarget();
    if (trail) trail->StopSpawningParticles();
    // The trail fades and returns to its pool by itself. This shot must not move it any more when
    // it is used again.
    trail = nullptr;
    Projectile::onObjectReleased(released);
}

void MissileProjectile::Disarm() {
    Projectile::Disarm();
    GiveUpReservation();
}

void MissileProjectile::SetStartPath(std::initializer_list<vec3> points) {
    startPath.assign(points);
    // Two equal points have no direction, and normalizing their difference would divide by zero.
    if (startPath.size() >= 2 && startPath[0] != startPath[1])
        lastDirection = glm::normalize(startPath[1] - startPath[0]);
    if (!MissileTrail) return;
    const engine::Object& anchor = TrailAnchor ? *TrailAnchor : Owner();
    trail =
        PooledObjectManager::Instance().GetObject<Trail>(MissileTrail, anchor.Position(), anchor.Rotation());
}

// ---- the target ----

void MissileProjectile::SetTarget(Destructible& newTarget, bool mayFindOthers) {
    // Is set even if the target is already dead, so that the shot may look for another one in its
    // next update.
    searchNewTarget = mayFindOthers;
    if (!newTarget.IsAlive()) return;
    // Removes the handlers from the old target first. Otherwise setting the same target twice
    // would add them twice.
    DropTarget();
    target = &newTarget;
    hasReservation = true;
    newTarget.Died.Add<&MissileProjectile::OnTargetLost>(this);
    newTarget.ObjectReleased.Add<&MissileProjectile::OnTargetLost>(this);
}

void MissileProjectile::DropTarget() {
    knownCollider = nullptr;
    hasReservation = false;
    // Clears the member before the handlers are removed; without a target there is nothing to
    // remove.
    const auto dropped = std::exchange(target, nullptr);
    if (!dropped) return;
    dropped->Died.Remove<&MissileProjectile::OnTargetLost>(this);
    dropped->ObjectReleased.Remove<&MissileProjectile::OnTargetLost>(this);
}

void MissileProjectile::GiveUpReservation() {
    if (std::exchange(hasReservation, false) && target) target->ReduceFutureDamage(damage);
}

void MissileProjectile::OnTargetLost(Destructible&) {
    DropTarget();
    // Tells FindTarget to extend the current path. The reservation isn't given back here, since
    // the target has died or been released.
    continuesPath = true;
}

void MissileProjectile::FindTarget() {
    // The flag counts for one search only. If that search finds no enemy, a target found in a
    // later frame starts a new path.
    const bool goesOn = std::exchange(continuesPath, false);
    if (!searchNewTarget || NoRetargeting || targetsPlayer) return;
    Enemy* nearest = EnemyManager::Instance().GetNearestEnemy(Owner().Position());
    if (!nearest) return;
    // Reserves the damage before SetTarget, as SetTarget expects of its callers.
    nearest->Destructible().AddFutureDamage(damage, damageContext);
    SetTarget(nearest->Destructible(), true);
    if (goesOn)
        startPath.push_back(Owner().Position());
    else
        RestartPath();
}

// ---- flight ----

void MissileProjectile::Update_internal(float seconds) {
    if (seconds <= 0) return;
    // Nothing may follow a release in this update, since the shot then belongs to its pool.
    if (IsLost()) return Release();
    elapsedTime += seconds;
    // An inactive target still exists, so its reservation is given back here, unlike in
    // OnTargetLost.
    if (target && !target->Owner().IsActive()) {
        GiveUpReservation();
        DropTarget();
    }
    if (!target) FindTarget();
    if (HasReachedTarget()) return Hit(*target->Collider());
    if (target)
        FollowTarget();
    else
        FlyOn(seconds);
    if (trail) trail->Owner().SetPosition(TrailAnchor ? TrailAnchor->Position() : Owner().Position());
}

bool MissileProjectile::HasReachedTarget() {
    // OnContact isn't called when the shot already overlaps a collider that has only now become its target's:
    // after a change of target, or when the target's shield is switched on.
    const engine::Collider* collider = target ? target->Collider() : nullptr;
    // Tests the overlap only once for each new collider; after that OnContact reports the hit.
    // DropTarget resets the known collider, so the next target is tested too.
    if (collider == knownCollider) return false;
    knownCollider = collider;
    const auto* own = Get<engine::Collider>();
    return collider && own && own->Overlaps(*collider);
}

void MissileProjectile::FollowTarget() {
    // The target moves, so the curve to it changes in each frame. The shot's position is the point at the
    // distance flown so far.
    const vec3 end = target->ColliderPosition();
    // The end point is added only for this calculation. With a speed of 80 and 0.25 seconds on the
    // path, the shot is 20 units along the curve.
    startPath.push_back(end);
    const auto place = util::CatmullRom::PointAt(startPath, speed * elapsedTime, 1, 0.5f);
    startPath.pop_back();
    if (place)
        FlyTo(*place);
    else if (Owner().Position() != end)
        FlyTo(end);  // at the curve's end: a long frame must not carry it past the target
    else
        RestartPath();
}

void MissileProjectile::FlyOn(float seconds) {
    if (const auto place = util::CatmullRom::PointAt(startPath, speed * elapsedTime, 1, 0.5f))
        return FlyTo(*place);
    // A normalized direction has a squared length of 1, so this replaces only a direction that is
    // practically zero.
    if (glm::dot(lastDirection, lastDirection) <= 0.5f) lastDirection = Owner().Forward();
    Owner().SetPosition(Owner().Position() + lastDirection * (speed * seconds));
    Owner().SetRotation(engine::LookRotation(lastDirection));
}

void MissileProjectile::FlyTo(const vec3& place) {
    const vec3 way = place - Owner().Position();
    // Without any movement the last direction stays, since a zero vector can't be normalized.
    if (way != vec3(0)) {
        lastDirection = glm::normalize(way);
        Owner().SetRotation(engine::LookRotation(lastDirection));
    }
    Owner().SetPosition(place);
}

void MissileProjectile::RestartPath() {
    const vec3 position = Owner().Position();
    // The point 10 units ahead makes the new curve begin in the direction of flight, so the shot
    // turns in an arc.
    startPath.assign({position, position + lastDirection * 10.0f});
    elapsedTime = 0;
}

// ---- the hit ----

void MissileProjectile::OnContact(engine::Collider&, engine::Collider& other) {
    if (target && target->Collider() == &other) Hit(other);
}

void MissileProjectile::Hit(engine::Collider& touched) {
    // Burst releases the shot before it does the damage, and onObjectReleased would otherwise
    // reduce the future damage a second time.
    hasReservation = false;  // Burst releases it together with the damage
    Burst(touched, true);
}

void MissileProjectile::OnHit(IDamageable& hit, double amount, DamageContext context) {
    // Heals by the damage that counts for this target: 40 applied with a HealthFactor of 0.25
    // gives 10 health.
    if (IsVampire && Destructible::Player)
        Destructible::Player->AddHealth(hit.GetAppliedDamage(amount, context) * HealthFactor, false);
}

}  // namespace velmora
