#pragma once

// Fires a burst of MagazineSize shots, then reloads: the player's machine gun, and the guns of many enemies.

#include <vector>

#include "combat/weapons/ProjectileGun.h"

namespace velmora {

class BurstProjectileWeapon : public ProjectileGun, public IPrefetchRequired, public ISanityCheck {
public:
    void Fields(engine::FieldList& f) {
        ProjectileGun::Fields(f);
        f(FIELDS(BoostedProjectile, BulletSpeed, StartDelay, BurstDelay, MagazineSize, ReloadTime,
                 SearchNewTargetAllowed, ControlPoints));
    }

    engine::Event<BurstProjectileWeapon&> BurstCompleted;

    float BulletSpeed = 10;
    float StartDelay = 0;      // before the first burst
    float BurstDelay = 0.1f;   // before each shot
    int32_t MagazineSize = 5;  // shots in a burst
    float ReloadTime = 2;
    bool SearchNewTargetAllowed = true;
    std::vector<engine::vec3> ControlPoints;  // where shots fly first, relative to the gun; used in turn

    void SetDPS(double dps) override;
    /// Shortens the reload.
    void SetSpeedFactor(double factor) override { speedFactor = factor; }
    /// Fires BoostedProjectile instead of Projectile.
    void SetBoost(bool boosted) override { isBoosted = boosted; }
    void ActivateWeapon() override;
    void DeactivateWeapon() override;
    /// Fires one burst now, even if the gun is switched off.
    void Shoot();
    /// Stops firing for so many seconds, then starts again with StartDelay.
    void ForceDeactive(float seconds);

    void OnActivate() override { ClearBurst(); }
    void OnUpdate() override;
    void Reset() override;
    void onObjectReleased(engine::Object& released) override;
    std::vector<PrefetchInfo> RequiredPrefetchables() const override;
    void Check(std::vector<std::string>& complaints) const override;

private:
    void ClearBurst();
    void BeginBurst();
    void FireNext();
    void launchBullet();

    std::shared_ptr<engine::Template> BoostedProjectile;
    bool isBoosted = false;
    double speedFactor = 1;
    bool active = true;
    float forcedDeactivationDuration = 0;

    float elapsedTime = 0;         // since the last shot, burst or reload
    bool mainStateActive = false;  // the start delay is over
    bool isWaiting = false;        // reloading
    bool burstActive = false;
    int32_t firedBullets = 0;
    size_t lastControlPointIdx = 0;
};

}  // namespace velmora
