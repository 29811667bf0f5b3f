#pragma once

// For the services that speak to the backend in the player's name, on nearly every line.

#include "online/account/NimbraUserService.h"
#include "online/line/NimbraService.h"

namespace velmora {

inline NimbraService& Backend() { return NimbraService::Instance(); }
inline NimbraUserService& Account() { return NimbraUserService::Instance(); }

}  // namespace velmora
