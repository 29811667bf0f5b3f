#pragma once

// Short names for the two singletons that most online services use.

#include "online/account/NimbraUserService.h"
#include "online/requests/NimbraService.h"

namespace velmora {

inline NimbraService& Backend() { return NimbraService::Instance(); }
inline NimbraUserService& Account() { return NimbraUserService::Instance(); }

}  // namespace velmora
