#pragma once

// Passes the named events of an animation ("the door is open") to the callbacks that wait for them.

#include <string>
#include <unordered_map>

#include "core/events/CallList.h"
#include "engine/Component.h"
#include "engine/animation/AnimationEventListener.h"

namespace velmora {

class AnimationEventReceiver : public engine::Component, public engine::AnimationEventListener {
public:
    /// Calls back once, at the next event of that name.
    void WaitForEvent(const std::string& event, engine::Callback<> callback) {
        callbacks[event].Add(std::move(callback));
    }
    /// Called by the clips of the object.
    void OnAnimationEvent(const std::string& event) override { onAnimationEvent(event); }
    void onAnimationEvent(const std::string& event) {
        const auto found = callbacks.find(event);
        if (found != callbacks.end()) found->second.CallAndForget();
    }

private:
    std::unordered_map<std::string, CallList<>> callbacks;
};

}  // namespace velmora
