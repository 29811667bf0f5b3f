#pragma once

// Creates laser rays on the field, one after the other.

#include "core/pools/Prefetchable.h"
#include "core/scene/CachedCamera.h"

namespace velmora {

class LaserStorm : public engine::Component, public IPrefetchRequired {
public:
    void Fields(engine::FieldList& f) {
        f.Required(FIELDS(LaserRay));
        f(FIELDS(Delay, Count));
    }

    void Activate();

    void OnUpdate() override;
    std::vector<PrefetchInfo> RequiredPrefetchables() const override { return {{LaserRay, Count}}; }

private:
    void DropRay();

    std::shared_ptr<engine::Template> LaserRay;
    float Delay = 0.5f;  // seconds before each
    int32_t Count = 5;

    float elapsedTime = 0;
    int32_t left = 0;
    util::CachedCamera camera;
};

}  // namespace velmora
