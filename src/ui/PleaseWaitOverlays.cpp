#include "ui/PleaseWaitOverlays.h"

#include "core/Phase.h"

namespace velmora {

REGISTER_COMPONENT(PleaseWaitFriendsOverlay, Phase::Interface);
REGISTER_COMPONENT(PleaseWaitMailboxOverlay, Phase::Interface);

void PleaseWaitOverlay::OnCreate() {
    Listen<&PleaseWaitOverlay::Cancel>(ClickCatcher, this);
    Listen<&PleaseWaitOverlay::Cancel>(CancelButton, this);
}

void PleaseWaitOverlay::OnUpdate() {
    if (OnlineData::Current && DataLoaded(*OnlineData::Current)) Close(true);
}

void PleaseWaitOverlay::Close(bool loaded) {
    if (config) CallOnce(config->ClosedCallback, loaded);
}

}  // namespace velmora
