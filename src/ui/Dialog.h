#pragma once

// A small window that asks, warns or waits. It answers through the callback in its config, once and never
// again, and its opener then closes it. While it is on screen, it handles the back key.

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
    /// Off: the screen below handles the key.
    void ListenForBackKey(bool on);

    /// Removes the callback before calling it, so that a second tap, or a tap after the back key, does
    /// nothing.
    template <class... Args>
    static void CallOnce(engine::Callback<Args...>& callback, Args... args) {
        std::exchange(callback, {})(args...);
    }
    /// To be called once, in OnCreate. The listener may stay while the dialog waits in its pool, where it
    /// can't be tapped.
    template <auto Member, class AnyButton, class T>
    static void WhenTapped(const engine::Ref<AnyButton>& button, T* dialog) {
        if (button) button->Clicked.template Add<Member>(dialog);
    }
};

}  // namespace velmora
