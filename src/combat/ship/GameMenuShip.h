#pragma once

// The player's ship in the game's menu, rendered by a camera of its own.

#include "core/pools/Prefetchable.h"
#include "engine/graphics/Camera.h"

namespace velmora {

class GameMenuShip : public engine::Component, public IPoolingAware {
public:
    void Fields(engine::FieldList& f) { f.Required(FIELDS(ShipContainer, Camera)); }
    /// Builds the ship each time it is shown, since the player may have changed its parts in the hangar.
    void Reset() override;
    void onObjectReleased(engine::Object& released) override;

    engine::Ref<engine::Object> ShipContainer;
    engine::Ref<engine::Camera> Camera;
};

}  // namespace velmora
