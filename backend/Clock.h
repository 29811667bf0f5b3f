#pragma once

#include <cstdint>

#include "core/DateTimeUtil.h"
#include "engine/Platform.h"

namespace velmora::backend {

/// Since 1970, as messages and profiles tell times, and the database keeps them.
inline int64_t SecondsNow() { return util::DateTimeUtil::ToUnixtime(engine::TheClock().UtcNow()); }

}  // namespace velmora::backend
