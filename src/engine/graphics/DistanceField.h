#pragma once

// Turns the picture of a letter into one that tells for each pixel how far the outline is. Letters drawn from
// it stay sharp at every size, and get their outlines and shadows.

#include <cstdint>
#include <vector>

namespace engine {

struct DistanceField {
    /// The picture that it is made of is so many times finer.
    static constexpr int kFiner = 2;

    /// Of a picture whose bytes tell how much of each pixel the letter covers. Left and top are the picture's
    /// distances from the pen, in its own pixels; up is positive. The field ends that many pixels, its reach,
    /// beyond the letter.
    static DistanceField Of(const uint8_t* coverage, int width, int height, int pitch, int left, int top,
                            int reach);

    int left = 0, top = 0;  // from the pen
    int width = 0, height = 0;
    std::vector<uint8_t> distances;  // 128 on the outline, more inside; 0 and 255 lie one reach away
};

}  // namespace engine
