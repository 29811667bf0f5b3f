#pragma once

// A component that receives the events of the clips on its own object, such as "Hit" in the middle of a blow.

#include <string>

namespace engine {

class AnimationEventListener {
public:
    virtual ~AnimationEventListener() = default;
    virtual void OnAnimationEvent(const std::string& event) = 0;
};

}  // namespace engine
