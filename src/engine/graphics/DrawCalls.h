#pragma once

// Each order to the graphics card costs the processor time, however little it draws. All of them go through
// here and are counted, so that a measurement can say how many a picture took.

#include <cstddef>

namespace engine {

class DrawCalls {
public:
    /// Of the triangles that the bound vertex array has, so many corners from the first one on.
    static void Triangles(size_t corners, size_t first = 0);
    /// The same triangles that many times, each time with the next values of what differs.
    static void Copies(size_t corners, size_t copies);
    /// One triangle that covers the screen; its corners have no buffer.
    static void WholeScreen();

    /// Since the program started.
    static size_t Count() { return count; }

private:
    static inline size_t count = 0;
};

}  // namespace engine
