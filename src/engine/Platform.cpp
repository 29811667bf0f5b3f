/*
 * Holds the process's one Platform by value; nested scopes must end in reverse order to restore
 * the right one.
 */
#include "engine/Platform.h"

#include <utility>

namespace engine {

Platform& Platform::Current() {
    static Platform platform;
    return platform;
}

PlatformScope::PlatformScope(Platform platform)
    : before(std::exchange(Platform::Current(), std::move(platform))) {}

PlatformScope::~PlatformScope() { Platform::Current() = std::move(before); }

}  // namespace engine
