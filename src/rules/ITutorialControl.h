#pragma once

// An element of the interface that the tutorial can point at.

#include <string>

#include "engine/Ref.h"

namespace engine {
class Rectangle;
}

namespace velmora {

class ITutorialControl {
public:
    virtual ~ITutorialControl() = default;

    virtual const std::string& TutorialId() const = 0;  // empty: it has none
    /// With disableOnClick, the highlight ends at the next tap.
    virtual void SetHighlight(bool on, bool disableOnClick) = 0;
    /// Shows a control that is hidden until the tutorial reveals it.
    virtual void ActivateUI() = 0;
    virtual engine::Ref<engine::Rectangle> Place() const = 0;
};

}  // namespace velmora
