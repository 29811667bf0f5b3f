#pragma once

// From where the player has opened an offer, such as "ingameBanner". It is reported together with what the
// player buys there.

#include <cstdint>
#include <map>
#include <string>

#include "rules/Manager.h"

namespace velmora {

class TrackingContext : public Manager<TrackingContext> {
public:
    enum class TrackingContextType : int32_t { Banner };

    void SetContext(TrackingContextType type, std::string text) { context[type] = std::move(text); }
    void AdToContext(TrackingContextType type, const std::string& text) {
        const auto [entry, isNew] = context.try_emplace(type, text);
        if (!isNew) entry->second += "-" + text;
    }
    std::string GetContext(TrackingContextType type) const {
        const auto found = context.find(type);
        return found == context.end() ? std::string() : found->second;
    }

private:
    std::map<TrackingContextType, std::string> context;
};

}  // namespace velmora
