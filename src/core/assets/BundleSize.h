#pragma once

#include <cstddef>

namespace velmora {

/// Players load no larger asset bundle.
inline constexpr size_t kMostBundleBytes = 64 << 20;

}  // namespace velmora
