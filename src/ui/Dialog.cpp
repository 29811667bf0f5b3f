/*
 * Reset registers the back key handler; release to the pool and destruction both remove it.
 */
#include "ui/Dialog.h"

#include "core/BackKey.h"

using engine::Callback;

namespace velmora {

void Dialog::ListenForBackKey(bool on) {
    // Built alike both times, since unregistering passes a new handler, not the one registered.
    const auto handler = Callback<>::Of<&Dialog::OnBackKey>(this);
    on ? BackKey::RegisterCallback(handler) : BackKey::UnregisterCallback(handler);
}

void Dialog::Reset() { ListenForBackKey(true); }

void Dialog::onObjectReleased(engine::Object&) { ListenForBackKey(false); }

void Dialog::OnDestroy() { ListenForBackKey(false); }

}  // namespace velmora
