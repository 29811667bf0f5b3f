#pragma once

// Where the player came from when they look at an offer, in a word for each kind: "ingameBanner". Kept for
// whoever wants to tell that with a purchase.

#include <cstdint>
#include <map>
#include <string>

namespace velmora {

class TrackingContext {
public:
    enum class TrackingContextType : int32_t { Banner };

    static TrackingContext& Instance() {
        static TrackingContext instance;
        return instance;
    }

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
