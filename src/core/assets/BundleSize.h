#pragma once

#include <cstddef>

namespace velmora {

/// The game doesn't load larger asset bundles.
inline constexpr size_t kMostBundleBytes = 64 << 20;

}  // namespace velmora
