#pragma once

// What the game reports to the social network's library: that it runs, what happens in it, what was bought,
// and what kind of player it has. online/tracking/Tracking.h lists all that leaves the device.

#include <optional>
#include <string>

#include "engine/Callback.h"
#include "engine/Json.h"
#include "engine/web/Web.h"

namespace velmora {

class AppEvents {
public:
    virtual ~AppEvents() = default;
    /// None unless the player has agreed to these reports. On a desktop the game never asks.
    static inline engine::Ref<AppEvents> Current;

    virtual void ActivateApp() = 0;
    /// `parameters` is a JSON object. Some events also have a value.
    virtual void LogEvent(const std::string& name, std::optional<float> value,
                          const engine::Json& parameters) = 0;
    virtual void LogPurchase(float amount, const std::string& currency, const engine::Json& parameters) = 0;

    /// The game's id at the network.
    virtual std::string AppId() const = 0;
    /// Posts the form to that path of the network's API. Answers with the raw response.
    virtual void Post(const std::string& path, const engine::WebForm& form,
                      engine::Callback<const std::string&> answer) = 0;
};

}  // namespace velmora
