#pragma once

// The ring around the ship that shows how much its shield still holds. The interface implements it.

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
