#pragma once

// A picture that is drawn small needs smaller versions of itself, each half as large as the one before. They
// are made here: where the processor does the graphics card's work, the card's own way takes a hundred times
// as long.

#include <cstdint>

namespace engine {

/// Makes room for them in the texture that is bound, of four channels.
void ReserveSmallerVersions(int width, int height, int count);
/// Fills them from a part of the full size. Its place must divide by two as often as there are versions.
void FillSmallerVersions(const uint8_t* rgba, int x, int y, int width, int height, int count);

}  // namespace engine
