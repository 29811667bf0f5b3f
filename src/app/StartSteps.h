#pragma once

// Raises an event for each step of the game's start, in the moment when it begins. For measurements and
// tests.

#include <string>

#include "engine/Callback.h"

namespace velmora {

class StartSteps {
public:
    /// The name of the step, such as "ShipManager::InitCo".
    static inline engine::Event<const std::string&> Begun;

    template <class T>
    static void Begin(const char* operation) {
        if (Begun.HasListeners()) Begun(NameOf<T>() + "::" + operation);
    }

private:
    template <class T>
    static std::string NameOf() {
        const std::string_view signature = __PRETTY_FUNCTION__;  // "... [with T = velmora::ShipManager; ..."
        const size_t start = signature.find("T = ") + 4;
        const std::string_view whole = signature.substr(start, signature.find_first_of(";]", start) - start);
        return std::string(whole.substr(whole.rfind(':') + 1));
    }
};

}  // namespace velmora
