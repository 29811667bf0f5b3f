#pragma once

// The service that knows through which link or campaign a player came to the game. online/tracking/Tracking.h
// lists what is sent to it.

#include <string>
#include <utility>
#include <vector>

#include "engine/Callback.h"

namespace velmora {

class InstallAttribution {
public:
    virtual ~InstallAttribution() = default;
    static inline engine::Ref<InstallAttribution> Current;

    /// The parameters of the link, in its order.
    using DeepLink = std::vector<std::pair<std::string, std::string>>;

    virtual void Connect(const std::string& apiKey) = 0;
    /// Answers once, or never when the player came without a link.
    virtual void GetDeferredDeeplink(engine::Callback<const DeepLink&> callback) = 0;
};

}  // namespace velmora
