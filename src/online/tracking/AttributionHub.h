#pragma once

// Tells the game through which campaign or link the player came, whichever service has found out.

#include <string>

#include "engine/Callback.h"
#include "rules/Manager.h"

namespace velmora {

class AttributionHub : public Manager<AttributionHub> {
public:
    engine::Event<const std::string&, const std::string&> NewAttribution;  // provider and data
    /// Only reaches the current listeners: it isn't kept for later ones.
    void NotifyAttribution(const std::string& provider, const std::string& data) {
        NewAttribution(provider, data);
    }
};

}  // namespace velmora
