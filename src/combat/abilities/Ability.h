#pragma once

// The life cycle that all abilities share. The AbilityManager takes an ability from its pool, sets its
// strength and its critical hits, and activates it. The ability then runs by itself and calls back once when
// it has ended. When all abilities are reset, or its ship returns to the pool, the ability also returns to
// its pool, without the callback.
//
//     void Bomb::Begin() { animation->Play(); }           // after Activate
//     void Bomb::OnUpdate() { if (it is over) End(); }

#include <memory>

#include "combat/CritStats.h"
#include "combat/DamageContext.h"
#include "core/IAbility.h"
#include "core/pools/Prefetchable.h"

namespace velmora {

class Enemy;

class Ability : public IAbility, public IPoolingAware {
public:
    void Fields(engine::FieldList& f) { crit.Fields(f); }

    void Activate(engine::Callback<> completed) final;
    double GetDefaultCritChance() const override { return crit.BaseCritChance; }
    double GetDefaultCritFactor() const override { return crit.BaseCritFactor; }
    void SetCritStats(double chance, double factor) override { crit.Override(chance, factor); }

    /// Called when the ability leaves its pool. Overrides of this and of onObjectReleased must call the base
    /// class.
    void Reset() override;
    /// Also called when the ship that it is attached to returns to its pool; the ability then returns to its
    /// own.
    void onObjectReleased(engine::Object& released) override;

protected:
    virtual void Begin() = 0;
    /// Whether AbilityManager::ResetAbilities ends this ability.
    virtual bool EndsWithAllOthers() const { return true; }
    /// Whether a callback still waits for the ability's end.
    bool IsAwaited() const { return static_cast<bool>(completionCallback); }
    /// Calls the callback for the ability's end, at most once, without returning the object to its pool.
    void Complete();
    /// Returns the object to its pool, then calls the callback.
    void End();
    void ReturnToPool();

    /// Makes the object a child of the player's ship, if there is one. Call it in Begin, not in Reset, after
    /// which the pool still sets the object's position.
    void AttachToShip(const engine::vec3& offset = {0, 0, 0});
    /// Hits the enemy once, critically or not by its own random number, and shows the explosion if there is
    /// one.
    void Strike(Enemy& enemy, double damage, const DamageContext& context,
                const std::shared_ptr<engine::Template>& explosion) const;

    CritStats crit;

private:
    engine::Callback<> completionCallback;
};

}  // namespace velmora
