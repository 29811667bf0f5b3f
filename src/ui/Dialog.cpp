#include "ui/Dialog.h"

#include "core/BackKey.h"

using engine::Callback;

namespace velmora {

void Dialog::Reset() { BackKey::RegisterCallback(Callback<>::Of<&Dialog::OnBackKey>(this)); }

void Dialog::onObjectReleased(engine::Object&) {
    BackKey::UnregisterCallback(Callback<>::Of<&Dialog::OnBackKey>(this));
}

void Dialog::OnDestroy() { BackKey::UnregisterCallback(Callback<>::Of<&Dialog::OnBackKey>(this)); }

}  // namespace velmora
