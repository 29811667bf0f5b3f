#include "ui/Dialog.h"

#include "core/BackKey.h"

using engine::Callback;

namespace velmora {

void Dialog::HearBackKey(bool on) {
    const auto handler = Callback<>::Of<&Dialog::OnBackKey>(this);
    on ? BackKey::RegisterCallback(handler) : BackKey::UnregisterCallback(handler);
}

void Dialog::Reset() { HearBackKey(true); }

void Dialog::onObjectReleased(engine::Object&) { HearBackKey(false); }

void Dialog::OnDestroy() { HearBackKey(false); }

}  // namespace velmora
