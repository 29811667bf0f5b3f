/*
 * Polls the online data each frame and closes with true once they have loaded; a tap on
 * ClickCatcher or CancelButton goes to Cancel instead.
 */
#include "ui/PleaseWaitOverlays.h"

#include "core/Phase.h"

namespace velmora {

REGISTER_COMPONENT(PleaseWaitFriendsOverlay, Phase::Interface);
REGISTER_COMPONENT(PleaseWaitMailboxOverlay, Phase::Interface);

void PleaseWaitOverlay::OnCreate() {
    WhenTapped<&PleaseWaitOverlay::Cancel>(ClickCatcher, this);
    WhenTapped<&PleaseWaitOverlay::Cancel>(CancelButton, this);
}

void PleaseWaitOverlay::OnUpdate() {
    // Current may be null, so it is tested before DataLoaded reads it.
    if (OnlineData::Current && DataLoaded(*OnlineData::Current)) Close(true);
}

void PleaseWaitOverlay::Close(bool loaded) { CallOnce(config->ClosedCallback, loaded); }

}  // namespace velmora
