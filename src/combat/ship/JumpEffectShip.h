#pragma once

// The player's ship in the scene that shows the jump to another dimension.

#include "engine/Object.h"

namespace velmora {

class JumpEffectShip : public engine::Component {
public:
    void Fields(engine::FieldList& f) { f.Required(FIELDS(Container)); }
    /// Calls back when the ship is built and its colours are loaded.
    void Initialize(engine::Callback<> callback);

private:
    engine::Ref<engine::Object> Container;
};

}  // namespace velmora
