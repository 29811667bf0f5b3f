/*
 * Computes the smaller versions of a texture on the processor and uploads them to the bound
 * texture. AllocateMipmaps() has to run first, as FillMipmaps() only writes into levels that
 * exist. Each level is computed from the one before, not from the full picture.
 */
#include "engine/graphics/Mipmaps.h"

#include <epoxy/gl.h>

#include <algorithm>
#include <vector>

namespace engine {

namespace {

/// Each pixel is the mean of four. A last row or column without a partner is left out, as OpenGL does it.
std::vector<uint8_t> Halve(const uint8_t* rgba, int width, int height) {
    const int newWidth = std::max(1, width / 2), newHeight = std::max(1, height / 2);
    // With a width or height of 1 there is no neighbour, so the offset is 0 and the pixel counts
    // twice.
    const size_t right = width > 1 ? 4 : 0, below = height > 1 ? size_t(width) * 4 : 0;
    std::vector<uint8_t> half(size_t(newWidth) * size_t(newHeight) * 4);
    uint8_t* to = half.data();
    for (int y = 0; y < newHeight; ++y) {
        const uint8_t* from = rgba + size_t(y) * 2 * size_t(width) * 4;
        for (int x = 0; x < newWidth; ++x, from += 8)
            for (size_t part = 0; part < 4; ++part)
                *to++ = static_cast<uint8_t>(
                    (from[part] + from[part + right] + from[part + below] + from[part + right + below] + 2) /
                    4);
    }
    return half;
}

}  // namespace

void AllocateMipmaps(int width, int height, int count) {
    // No side falls below 1: level 5 of a 64 by 16 texture is 2 by 1.
    for (int level = 1; level <= count; ++level)
        glTexImage2D(GL_TEXTURE_2D, level, GL_RGBA8, std::max(1, width >> level),
                     std::max(1, height >> level), 0, GL_RGBA, GL_UNSIGNED_BYTE, nullptr);
}

void FillMipmaps(const uint8_t* rgba, int x, int y, int width, int height, int count) {
    std::vector<uint8_t> larger;
    for (int level = 1; level <= count; ++level) {
        // Halve() returns a new vector, so the old level stays readable until the new one is
        // complete.
        larger = Halve(level == 1 ? rgba : larger.data(), width, height);
        width = std::max(1, width / 2);
        height = std::max(1, height / 2);
        glTexSubImage2D(GL_TEXTURE_2D, level, x >> level, y >> level, width, height, GL_RGBA,
                        GL_UNSIGNED_BYTE, larger.data());
    }
}

}  // namespace engine
