#pragma once

// Draws the player's attention to a control: the tutorial points at what to tap next, a counter pulses when
// rewards arrive, a price flashes when there isn't enough money.

#include <utility>
#include <vector>

#include "engine/Callback.h"
#include "engine/Component.h"

namespace velmora {

class Highlight : public engine::Component {
public:
    virtual bool State() const = 0;
    virtual void SetHighlight(bool on) = 0;
    /// Highlights the control once, and calls back at the end.
    virtual void Pulse(engine::Callback<> callback) = 0;
    /// While the highlight runs it is a child of `layer`, and so drawn above everything else.
    virtual void SetHighlightLayer(engine::Object* layer) { (void)layer; }

protected:
    /// A callback that is added meanwhile runs at the end of the next pulse.
    void RunEndedCallbacks() {
        for (const auto& callback : std::exchange(endedCallbacks, {})) callback();
    }

    std::vector<engine::Callback<>> endedCallbacks;
};

}  // namespace velmora
