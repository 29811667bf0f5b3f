#pragma once

// The player's ship on its flight into another dimension.

#include "engine/Object.h"

namespace velmora {

class JumpEffectShip : public engine::Component {
public:
    void Fields(engine::FieldList& f) { f.Required("Container", Container); }
    /// Calls back when the ship can be seen in its colours.
    void Initialize(engine::Callback<> callback);

private:
    engine::Ref<engine::Object> Container;
};

}  // namespace velmora
