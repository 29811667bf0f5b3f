#pragma once

// A bomb that a boss has dropped: it plays its animation, raises Damage at the authored times, and returns to
// its pool.

#include <vector>

#include "core/ISanityCheck.h"
#include "core/pools/Prefetchable.h"

namespace velmora {

class BombVisualization : public engine::Component, public IPoolingAware, public ISanityCheck {
public:
    void Fields(engine::FieldList& f) { f(FIELDS(BombPlane, DamageDelay)); }
    void Check(std::vector<std::string>& complaints) const override;

    engine::Event<> Damage;
    engine::Event<> Ended;

    void Activate();

    void OnCreate() override { Show(false); }
    void OnUpdate() override;
    void Reset() override { active = false; }
    void onObjectReleased(engine::Object&) override { Show(false); }

private:
    void Show(bool visible);

    engine::Ref<engine::Object> BombPlane;
    std::vector<float> DamageDelay;  // seconds from the drop, one for each hit

    bool active = false;
    float elapsedTime = 0;
    size_t damageIdx = 0;  // the next hit
};

}  // namespace velmora
