#pragma once

// Finds buttons whose text is much smaller than that of the button beside them. A text shrinks to fit its
// button, so this can happen in some languages only, and makes the button look less important.

#include <string>
#include <vector>

#include "engine/Template.h"

namespace velmora {

/// One sentence for each such text of a screen, which can belong to a template or to the world.
std::vector<std::string> FindUnequalButtons(const engine::Object& screen);

/// The same for a template, in each language.
void CheckButtonTexts(const std::string& file, const engine::Template& made, engine::Faults& faults);

}  // namespace velmora
