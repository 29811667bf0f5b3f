/*
 * Decides whether a control can be used: an AlphaGroup on its own rectangle or on one around it
 * can forbid it.
 */
#include "engine/ui/TouchControl.h"

#include "engine/ui/AlphaGroup.h"

namespace engine {

bool TouchControl::CanUse() const {
    if (!IsActive() || Owner().IsDestroyed()) return false;
    for (const Rectangle* at = &Place(); at; at = at->Around())
        if (const AlphaGroup* group = at->Alpha(); group && !group->Interactable) return false;
    return true;
}

}  // namespace engine
