#pragma once

// Tells whether the player is active, or hasn't touched the screen for a while.

#include "engine/Callback.h"
#include "engine/Instant.h"

namespace velmora {

class IdleStateManager : public engine::Living {
public:
    enum class State : int32_t { Unknown, Active, Idle };

    IdleStateManager();
    State IdleState() const;

private:
    void OnEveryFrame();
    engine::Instant lastUserInput = engine::Instant::Now();
};

}  // namespace velmora
