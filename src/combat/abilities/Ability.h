#pragma once

// The life that all abilities share. The AbilityManager takes one from its pool, gives it its strength and
// its critical hits, and activates it. It fights by itself, and says once that it has ended. When all
// abilities are reset, or the ship that carries it goes, it returns to its pool without a word.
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

    /// A new life begins. Whoever overrides one of these two calls it, too.
    void Reset() override;
    /// Also called when the ship that carries it goes back to its pool; then it goes back to its own.
    void onObjectReleased(engine::Object& released) override;

protected:
    virtual void Begin() = 0;
    /// When all abilities are reset.
    virtual bool EndsWithAllOthers() const { return true; }
    /// Somebody wants to know when it ends.
    bool IsAwaited() const { return static_cast<bool>(completionCallback); }
    /// Tells that it has ended, at most once, and stays where it is.
    void Complete();
    /// Tells so, too, and goes back to its pool.
    void End();
    void ReturnToPool();

    /// From now on it flies with the ship, if there is one. For Begin: before that its pool still places it.
    void AttachToShip(const engine::vec3& offset = {0, 0, 0});
    /// One hit with dice of its own, and an explosion if there is any.
    void Strike(Enemy& enemy, double damage, const DamageContext& context,
                const std::shared_ptr<engine::Template>& explosion) const;

    CritStats crit;

private:
    engine::Callback<> completionCallback;
};

}  // namespace velmora
