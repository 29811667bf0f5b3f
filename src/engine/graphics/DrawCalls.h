#pragma once

// Each draw call costs processor time, however little it draws. All of them go through here and are counted,
// so that a benchmark can tell how many a frame takes.

#include <cstddef>

namespace engine {

class DrawCalls {
public:
    /// Draws this many indices of the bound vertex array, from the first one on.
    static void Triangles(size_t corners, size_t first = 0);
    /// Instanced: draws the triangles that many times, each time with the next per-instance attributes.
    static void Copies(size_t corners, size_t copies);
    /// One triangle that covers the screen; it needs no vertex buffer.
    static void WholeScreen();

    /// Since the program started.
    static size_t Count() { return count; }

private:
    static inline size_t count = 0;
};

}  // namespace engine
