#pragma once

// Mipmaps: smaller versions of a texture, each half as large as the one before, for drawing it small. They
// are computed here, since glGenerateMipmap takes a hundred times as long with a software renderer.

#include <cstdint>

namespace engine {

/// Allocates them in the bound texture, which has four channels.
void AllocateMipmaps(int width, int height, int count);
/// Fills them from a part of the full-size picture. Its x and y must be divisible by 2 to the power of count.
void FillMipmaps(const uint8_t* rgba, int x, int y, int width, int height, int count);

}  // namespace engine
