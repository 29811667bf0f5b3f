#pragma once

// A small window that asks, warns or waits. It answers through the callback in its config, once and never
// again, and its opener then takes it away. While it is on screen the back key is its own.

#include <utility>

#include "core/pools/Prefetchable.h"
#include "engine/ui/Button.h"
#include "ui/IScreen.h"
#include "ui/TutorialAwareButton.h"

namespace velmora {

class Dialog : public PlainScreen, public IPoolingAware {
public:
    void Reset() override;
    void onObjectReleased(engine::Object& released) override;
    void OnDestroy() override;

protected:
    virtual void OnBackKey() = 0;
    /// Off: the key is for whoever lies below.
    void HearBackKey(bool on);

    /// A second tap, or a tap after the back key, finds the callback gone.
    template <class... Args>
    static void CallOnce(engine::Callback<Args...>& callback, Args... args) {
        std::exchange(callback, {})(args...);
    }
    /// For the dialog's whole life; a sleeping one can't be tapped.
    template <auto Member, class AnyButton, class T>
    static void WhenTapped(const engine::Ref<AnyButton>& button, T* dialog) {
        if (button) button->Clicked.template Add<Member>(dialog);
    }
};

}  // namespace velmora
