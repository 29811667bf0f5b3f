#pragma once

// The player's ship as the game's menu shows it, before a camera of its own.

#include "core/pools/Prefetchable.h"
#include "engine/graphics/Camera.h"

namespace velmora {

class GameMenuShip : public engine::Component, public IPoolingAware {
public:
    void Fields(engine::FieldList& f) {
        f.Required("ShipContainer", ShipContainer), f.Required("Camera", Camera);
    }
    /// Anew each time: it may have been rebuilt in the hangar.
    void Reset() override;
    void onObjectReleased(engine::Object& released) override;

    engine::Ref<engine::Object> ShipContainer;
    engine::Ref<engine::Camera> Camera;
};

}  // namespace velmora
