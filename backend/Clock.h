#pragma once

#include <cstdint>

#include "core/DateTimeUtil.h"
#include "engine/Platform.h"

namespace velmora::backend {

/// Unix seconds, as in the columns of the database, in messages and in profiles.
inline int64_t SecondsNow() { return util::DateTimeUtil::ToUnixtime(engine::TheClock().UtcNow()); }

}  // namespace velmora::backend
