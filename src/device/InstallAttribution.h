#pragma once

// The service that knows through which link or campaign a player came to the game. What it hears:
// online/tracking/Tracking.h

#include <string>
#include <utility>
#include <vector>

#include "engine/Callback.h"

namespace velmora {

class InstallAttribution {
public:
    virtual ~InstallAttribution() = default;
    static inline engine::Ref<InstallAttribution> Current;

    /// What the link said, in its order.
    using DeepLink = std::vector<std::pair<std::string, std::string>>;

    virtual void Connect(const std::string& apiKey) = 0;
    /// Answers once, or never when the player came by themselves.
    virtual void GetDeferredDeeplink(engine::Callback<const DeepLink&> callback) = 0;
};

}  // namespace velmora
