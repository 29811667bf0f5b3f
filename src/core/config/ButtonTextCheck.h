#pragma once

// Buttons beside each other are of equal rank, and have to look like it: no text may shrink to much smaller
// letters than its neighbour's, in whatever language.

#include <string>
#include <vector>

#include "engine/Template.h"

namespace velmora {

/// Such texts of one screen, in a sentence each. It can be a template's tree or one in the world.
std::vector<std::string> FindUnequalButtons(const engine::Object& screen);

/// The same for what a template shows in each language.
void CheckButtonTexts(const std::string& file, const engine::Template& made, engine::Faults& faults);

}  // namespace velmora
