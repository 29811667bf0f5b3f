#pragma once

// A run-length encoded picture in memory. Drawn art is full of equal neighbouring pixels, so it takes about a
// quarter of the room, and is unpacked about as fast as it could be copied.

#include "engine/graphics/Pixels.h"

namespace engine {

class PackedPixels {
public:
    explicit PackedPixels(const Pixels& pixels);
    Pixels Unpack() const;

    int Width() const { return width; }
    int Height() const { return height; }

private:
    int width;
    int height;
    bool isPremultiplied;
    std::vector<uint32_t> runs;  // each begins with its kind and length
};

}  // namespace engine
