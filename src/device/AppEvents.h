#pragma once

// What the social network's library would hear of the game: that it runs, what happens in it, what was
// bought, and what kind of player that is. All that leaves the device: online/tracking/Tracking.h

#include <optional>
#include <string>

#include "engine/Callback.h"
#include "engine/Json.h"
#include "engine/web/Web.h"

namespace velmora {

class AppEvents {
public:
    virtual ~AppEvents() = default;
    /// None unless the player has agreed that the network hears of them. On a desktop nobody is asked.
    static inline engine::Ref<AppEvents> Current;

    virtual void ActivateApp() = 0;
    /// The parameters are an object; some events have a value, too.
    virtual void LogEvent(const std::string& name, std::optional<float> value,
                          const engine::Json& parameters) = 0;
    virtual void LogPurchase(float amount, const std::string& currency, const engine::Json& parameters) = 0;

    /// The game's id at the network.
    virtual std::string AppId() const = 0;
    /// Posts the form to that path below the graph's endpoint. Answers with the raw result.
    virtual void Post(const std::string& path, const engine::WebForm& form,
                      engine::Callback<const std::string&> answer) = 0;
};

}  // namespace velmora
