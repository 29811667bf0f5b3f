#pragma once

// The base of all shots: they come from a pool, carry their damage, and fly until they hit something or are
// far off the screen.

#include <memory>

#include "combat/DamageContext.h"
#include "combat/projectiles/IProjectile.h"
#include "core/ISanityCheck.h"
#include "core/audio/SoundList.h"
#include "core/pools/Prefetchable.h"
#include "core/scene/CachedCamera.h"

namespace velmora {

class Projectile : public engine::Component,
                   public IProjectile,
                   public IPoolingAware,
                   public IPrefetchRequired,
                   public ISanityCheck {
public:
    void Fields(engine::FieldList& f) { f(FIELDS(MissileTrail, OnHitExplosion, SoundList)); }

    // The gun sets these right after taking the shot from its pool.
    void SetDamage(double amount, bool isCrit = false) { damage = amount, isCriticalHit = isCrit; }
    void SetSpeed(float unitsASecond) { speed = unitsASecond; }
    void SetDamageContext(const DamageContext& context) { damageContext = context; }
    double Damage() const { return damage; }

    void Disarm() override { disarmed = true; }
    engine::Object& GetSceneObject() const override { return Owner(); }

    void OnActivate() override;
    void Reset() override;
    void onObjectReleased(engine::Object& released) override;
    std::vector<PrefetchInfo> RequiredPrefetchables() const override;
    void Check(std::vector<std::string>& complaints) const override;

protected:
    /// Whether the shot is so far off the screen that it won't come back.
    bool IsLost();
    void Release();
    /// Returns the shot to its pool and, unless it was disarmed, damages what it touched.
    void Burst(engine::Collider& touched, bool reducesFutureDamage);
    /// Right before the damage is done.
    virtual void OnHit(class IDamageable& /*hit*/, double /*damage*/, DamageContext /*context*/) {}

    std::shared_ptr<engine::Template> MissileTrail;
    std::shared_ptr<engine::Template> OnHitExplosion;
    float speed = 80;
    double damage = 0;
    bool isCriticalHit = false;
    bool disarmed = false;
    DamageContext damageContext;

private:
    velmora::SoundList SoundList;
    util::CachedCamera camera;
};

}  // namespace velmora
