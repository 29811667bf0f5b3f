#pragma once

// Draws the player's eye to a control: the tutorial points at what to tap next, a counter pulses when rewards
// arrive, a price flashes when there isn't enough money.

#include <utility>
#include <vector>

#include "engine/Callback.h"
#include "engine/Component.h"

namespace velmora {

class Highlight : public engine::Component {
public:
    virtual bool State() const = 0;
    virtual void SetHighlight(bool on) = 0;
    /// Once. Calls back when that is over.
    virtual void Pulse(engine::Callback<> callback) = 0;
    /// While it runs it is drawn below that object, above everything else.
    virtual void SetHighlightLayer(engine::Object* layer) { (void)layer; }

protected:
    /// Whoever begins to wait meanwhile waits for the next end.
    void RunEndedCallbacks() {
        for (const auto& callback : std::exchange(endedCallbacks, {})) callback();
    }

    std::vector<engine::Callback<>> endedCallbacks;
};

}  // namespace velmora
