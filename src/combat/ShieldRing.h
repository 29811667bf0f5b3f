#pragma once

// The ring around the player's ship that shows the remaining capacity of its shield. Implemented in
// src/screens.

#include "combat/IShield.h"
#include "engine/Ref.h"

namespace velmora {

class ShieldRing {
public:
    virtual ~ShieldRing() = default;
    static inline engine::Ref<ShieldRing> Current;

    virtual void Bind(IShield& shield) = 0;
    virtual void Unbind() = 0;
};

}  // namespace velmora
