/*
 * Polls OnlineData::Current on every update and reports the outcome through ClosedCallback: true
 * for loaded data, false for a cancel by button, click catcher or back key.
 */
#include "screens/friends/PleaseWaitOverlays.h"

#include "core/Phase.h"

namespace velmora::ui {

REGISTER_COMPONENT(PleaseWaitFriendsOverlay, Phase::Interface);
REGISTER_COMPONENT(PleaseWaitMailboxOverlay, Phase::Interface);

void PleaseWaitOverlay::OnCreate() {
    WhenTapped<&PleaseWaitOverlay::Cancel>(ClickCatcher, this);
    WhenTapped<&PleaseWaitOverlay::Cancel>(CancelButton, this);
    WhenTapped<&PleaseWaitOverlay::Cancel>(CloseButton, this);
}

void PleaseWaitOverlay::OnUpdate() {
    const OnlineData* data = OnlineData::Current.Get();
    if (!data) return;
    Waiting->SetActive(data->IsConnected());
    Offline->SetActive(!data->IsConnected());
    // Independent of the connection: data already received close the overlay even when offline.
    if (DataLoaded(*data)) Close(true);
}

void PleaseWaitOverlay::Close(bool loaded) { CallOnce(config->ClosedCallback, loaded); }

}  // namespace velmora::ui
