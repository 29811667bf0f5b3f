/*
 * Turns a picture into a list of 32-bit values and back. The constructor hands the pixels to a
 * Packer, which writes runs from the first pixel to the last, each a header followed by the pixels
 * its kind needs. Unpack reads them in the same order, so both sides must agree on the header's
 * layout and on how many values follow each kind.
 */
#include "engine/graphics/PackedPixels.h"

#include <algorithm>

namespace engine {

namespace {

/// Kinds of runs: pixels as they are, one that is repeated, or the same as in the row above.
enum Kind : uint32_t { Different, Equal, LikeAbove };
constexpr uint32_t kKindBits = 2;

class Packer {
public:
    Packer(const uint32_t* pixels, size_t count, size_t width) : pixels(pixels), count(count), width(width) {}

    // Takes the longer of two possible runs where it has at least three pixels, and leaves the
    // rest to Different runs. With a width of 5, the row A A A A B becomes 17 (4 << 2 | Equal), A,
    // 4 (1 << 2 | Different), B.
    std::vector<uint32_t> Pack() {
        size_t at = 0;
        while (at < count) {
            const size_t equal = CountEqual(at), likeAbove = CountLikeAbove(at);
            if (std::max(equal, likeAbove) < kShortestRun) {
                ++at;
                continue;
            }
            // The waiting pixels lie before this run, so they must be written first.
            EndDifferent(at);
            // On a tie LikeAbove wins, since it needs no pixel after its header.
            const bool isEqual = equal > likeAbove;
            Begin(isEqual ? Equal : LikeAbove, std::max(equal, likeAbove));
            if (isEqual) runs.push_back(pixels[at]);
            different = at += std::max(equal, likeAbove);
        }
        EndDifferent(count);
        runs.shrink_to_fit();
        return std::move(runs);
    }

private:
    static constexpr size_t kShortestRun = 3;  // shorter ones would save nothing

    size_t CountEqual(size_t from) const {
        size_t at = from + 1;
        while (at < count && pixels[at] == pixels[from]) ++at;
        return at - from;
    }
    size_t CountLikeAbove(size_t from) const {
        size_t at = from;
        while (at >= width && at < count && pixels[at] == pixels[at - width]) ++at;
        return at - from;
    }
    void Begin(Kind kind, size_t length) {
        runs.push_back(static_cast<uint32_t>(length) << kKindBits | kind);
    }
    void EndDifferent(size_t end) {
        if (end == different) return;
        Begin(Different, end - different);
        runs.insert(runs.end(), pixels + different, pixels + end);
    }

    const uint32_t* pixels;
    size_t count;
    size_t width;
    size_t different = 0;  // start of the pixels that belong to no run yet
    std::vector<uint32_t> runs;
};

}  // namespace

PackedPixels::PackedPixels(const Pixels& pixels)
    : width(pixels.width), height(pixels.height), isPremultiplied(pixels.isPremultiplied) {
    const auto* const first = reinterpret_cast<const uint32_t*>(pixels.rgba.data());
    runs = Packer(first, pixels.rgba.size() / 4, size_t(width)).Pack();
}

Pixels PackedPixels::Unpack() const {
    Pixels pixels(width, height);
    pixels.isPremultiplied = isPremultiplied;
    auto* to = reinterpret_cast<uint32_t*>(pixels.rgba.data());
    for (auto run = runs.begin(); run != runs.end();) {
        const uint32_t length = *run >> kKindBits;
        switch (*run++ & ((1 << kKindBits) - 1)) {
            case Different:
                std::copy_n(run, length, to);
                run += length;
                break;
            case Equal:
                std::fill_n(to, length, *run++);
                break;
            default:
                // Goes forward one pixel at a time, since a run longer than a row reads pixels
                // that this same loop has just written.
                for (uint32_t i = 0; i < length; ++i) to[i] = to[ptrdiff_t(i) - width];
        }
        to += length;
    }
    return pixels;
}

}  // namespace engine
