#include "engine/ui/TouchControl.h"

#include "engine/ui/AlphaGroup.h"

namespace engine {

REGISTER_COMPONENT(PointerEvents);

bool TouchControl::CanUse() const {
    if (!IsActive() || Owner().IsDestroyed()) return false;
    for (const Rectangle* at = &Place(); at; at = at->Around())
        if (at->Alpha() && at->Alpha()->IsEnabled() && !at->Alpha()->Interactable) return false;
    return true;
}

}  // namespace engine
