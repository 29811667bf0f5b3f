#pragma once

// The life that all abilities share. One is taken from its pool, gets its strength and its critical hits, is
// activated, fights by itself, and says once that it has ended. When all abilities are reset, or the ship
// that carries it goes, it returns to its pool without a word.
//
//     void Bomb::Begin() { animation->Play(); }                  // after Activate
//     void Bomb::OnUpdate() { if (it is over) Complete(), ReturnToPool(); }

#include "combat/CritStats.h"
#include "core/IAbility.h"
#include "core/pools/Prefetchable.h"

namespace velmora {

class Ability : public IAbility, public IPoolingAware {
public:
    void Fields(engine::FieldList& f) {
        f("BaseCritChance", crit.BaseCritChance);
        f("BaseCritFactor", crit.BaseCritFactor);
    }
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
    /// Tells that it has ended, at most once.
    void Complete();
    void ReturnToPool();

    CritStats crit;

private:
    engine::Callback<> completionCallback;
};

}  // namespace velmora
