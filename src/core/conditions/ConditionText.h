#pragma once

// Reads conditions as designers write them, for example "sector >= 10 and not tutorial(JUMP_SEEN)".

#include <memory>
#include <optional>
#include <string_view>
#include <vector>

#include "core/conditions/GameCondition.h"

namespace velmora {

using ConditionVector = std::vector<std::unique_ptr<IGameCondition>>;

/// All must be true. None, with a sentence that says what is wrong, when the text makes no sense.
std::optional<ConditionVector> ReadConditionText(std::string_view text, std::string& fault);

}  // namespace velmora
