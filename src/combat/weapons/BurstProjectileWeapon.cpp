/*
 * Lets time build up in elapsedTime and spends it on the start delay, the gaps between shots and
 * the reload. OnUpdate opens a burst through BeginBurst when the pause is over, then lets FireNext
 * launch at most one bullet per update until the magazine is empty. Each step subtracts only its
 * own delay, so time left over counts towards the next.
 */
#include "combat/weapons/BurstProjectileWeapon.h"

#include "core/Phase.h"
#include "core/time/TimeManager.h"

namespace velmora {

REGISTER_COMPONENT(BurstProjectileWeapon, Phase::Ships);

void BurstProjectileWeapon::SetDPS(double dps) {
    const float magazine = static_cast<float>(MagazineSize);
    // Five shots with a ReloadTime of 2 and a BurstDelay of 0.1 take 2.5 seconds, so 2 shots a
    // second, and a dps of 10 becomes 5 per shot. StartDelay and the speed factor are not counted.
    const float shotsASecond = magazine / (ReloadTime + BurstDelay * magazine);
    if (shotsASecond > 0) SetDamage(dps / shotsASecond);
}

// ---- on and off ----

void BurstProjectileWeapon::ActivateWeapon() {
    if (active) return;
    ClearBurst();
    active = true;
}

void BurstProjectileWeapon::DeactivateWeapon() {
    // Only a gun that was on loses its burst; one that Shoot began on a gun already off runs to
    // its end.
    if (active) burstActive = false;
    active = false;
}

void BurstProjectileWeapon::Shoot() {
    if (!burstActive) firedBullets = 0;
    burstActive = true;
}

void BurstProjectileWeapon::ForceDeactive(float seconds) {
    ClearBurst();
    forcedDeactivationDuration = seconds;
    // This also switches on a gun that was off before the call.
    active = true;
}

void BurstProjectileWeapon::ClearBurst() {
    burstActive = mainStateActive = isWaiting = false;
    elapsedTime = 0;
}

void BurstProjectileWeapon::Reset() {
    // A gun with an identifier stays off until a script activates it.
    if (!Identifier.empty()) active = false;
    isBoosted = false;
    ClearBurst();
}

void BurstProjectileWeapon::onObjectReleased(engine::Object& released) {
    ProjectileGun::onObjectReleased(released);
    speedFactor = 1;
}

// ---- firing ----

void BurstProjectileWeapon::OnUpdate() {
    const float seconds = TargetsPlayer() ? TimeManager::NonPlayerDeltaTime() : TimeManager::DeltaTime();
    if (forcedDeactivationDuration > 0) {
        forcedDeactivationDuration -= seconds;
        return;
    }
    elapsedTime += seconds;
    if (active && (isWaiting || !mainStateActive)) BeginBurst();
    if (burstActive && elapsedTime >= BurstDelay) FireNext();
}

void BurstProjectileWeapon::BeginBurst() {
    // A speed factor of 2 halves a reload of 2 seconds to 1, but leaves StartDelay as it is.
    const float pause = mainStateActive ? ReloadTime / static_cast<float>(speedFactor) : StartDelay;
    if (elapsedTime < pause) return;
    elapsedTime -= pause;
    firedBullets = 0;
    isWaiting = false;
    mainStateActive = burstActive = true;
}

void BurstProjectileWeapon::FireNext() {
    // After an update of 0.25 seconds with a BurstDelay of 0.1, one shot leaves and 0.15 stays for
    // the next update.
    elapsedTime -= BurstDelay;
    if (MagazineSize > 0) {
        launchBullet();
        ++firedBullets;
    }
    if (firedBullets < MagazineSize) return;
    burstActive = false;
    isWaiting = true;
    // Raised last, so that a handler calling Shoot gets a fresh burst.
    BurstCompleted(*this);
}

void BurstProjectileWeapon::launchBullet() {
    engine::vec3 way{0, 0, 1};
    if (!ControlPoints.empty()) {
        way = ControlPoints[lastControlPointIdx];
        lastControlPointIdx = (lastControlPointIdx + 1) % ControlPoints.size();
    }
    Fire({isBoosted ? BoostedProjectile : Projectile, Owner(), engine::quat(1, 0, 0, 0),
          Owner().Rotation() * way, BulletSpeed, SearchNewTargetAllowed});
}

std::vector<PrefetchInfo> BurstProjectileWeapon::RequiredPrefetchables() const {
    return {{Projectile, MagazineSize * 30}, {BoostedProjectile, MagazineSize * 30}};
}

void BurstProjectileWeapon::Check(std::vector<std::string>& complaints) const {
    if (!Projectile) complaints.push_back("a gun needs a Projectile");
    if (MagazineSize <= 0) complaints.push_back("a gun needs a MagazineSize above 0");
}

}  // namespace velmora
