#pragma once

// What a player could see and tap now, for scripts that play the game and for messages about what was there.

#include <optional>
#include <string>
#include <string_view>

#include "engine/Object.h"

namespace engine {

class ScreenReader {
public:
    /// The pixel in the middle of a control, where a finger would hit it. None while it is hidden, covered or
    /// disabled. The control is named by its object, or by the last steps of its path.
    static std::optional<vec2> FindControl(std::string_view path);
    /// Whether a visible text contains this one; tags don't count.
    static bool Shows(std::string_view text);
    /// One line for each visible text and each button that can be tapped.
    static std::string Describe();
};

}  // namespace engine
