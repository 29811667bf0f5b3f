#pragma once

// Turns a letter's bitmap into a signed distance field, which holds for each pixel how far the letter's
// outline is. Letters drawn from it stay sharp at every size, and get their outlines and shadows.

#include <cstdint>
#include <vector>

namespace engine {

struct DistanceField {
    /// The source bitmap's resolution, as a multiple of the field's.
    static constexpr int kFiner = 2;

    /// Makes the field of a bitmap whose bytes tell how much of each pixel the letter covers. Left and top
    /// are the bitmap's distances from the pen, in its own pixels; up is positive. The field extends beyond
    /// the letter by `reach` of the field's pixels.
    static DistanceField Of(const uint8_t* coverage, int width, int height, int pitch, int left, int top,
                            int reach);

    int left = 0, top = 0;  // from the pen
    int width = 0, height = 0;
    std::vector<uint8_t> distances;  // 128 on the outline, more inside; 0 and 255 lie one reach away
};

}  // namespace engine
