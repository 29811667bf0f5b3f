#pragma once

#include "engine/Callback.h"
#include "engine/Component.h"

namespace velmora::ui {

/// A panel inside a menu. Its menu shows and hides it, and hears when it closes itself.
class MenuSubUI : public engine::Component {
public:
    engine::Event<> Closed;
    virtual void onShow() = 0;
    virtual void onHide() = 0;
    void NotifyClosed() { Closed(); }
};

}  // namespace velmora::ui
