#pragma once

#include "engine/Component.h"

namespace velmora::ui {

/// A panel inside a menu, which shows and hides it.
class MenuSubUI : public engine::Component {
public:
    virtual void onShow() = 0;
    virtual void onHide() = 0;
};

}  // namespace velmora::ui
