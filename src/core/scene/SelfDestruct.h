#pragma once

// Destroys its object after a while.

#include "engine/Component.h"

namespace velmora {

class SelfDestruct : public engine::Component {
public:
    void Fields(engine::FieldList& f) { f(FIELDS(selfdestruct_in)); }
    void OnUpdate() override;

    float selfdestruct_in = 4;  // seconds; never with 0

private:
    float age = 0;
};

}  // namespace velmora
