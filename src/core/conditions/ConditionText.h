#pragma once

// Reads conditions as designers write them, for example "sector >= 10 and not tutorial(JUMP_SEEN)".

#include <memory>
#include <optional>
#include <string_view>
#include <vector>

#include "core/conditions/GameCondition.h"

namespace velmora {

using ConditionVector = std::vector<std::unique_ptr<IGameCondition>>;

/// The conditions, all of which must be true. None when the text is invalid; `fault` then says why.
std::optional<ConditionVector> ReadConditionText(std::string_view text, std::string& fault);

}  // namespace velmora
