#pragma once

// Short names for two singletons, for source files that use them on many lines.

#include "online/account/NimbraUserService.h"
#include "online/requests/NimbraService.h"

namespace velmora {

inline NimbraService& Backend() { return NimbraService::Instance(); }
inline NimbraUserService& Account() { return NimbraUserService::Instance(); }

}  // namespace velmora
