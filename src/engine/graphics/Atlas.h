#pragma once

// Many small pictures on few large ones, so that a whole screen is drawn in a handful of steps. Pictures are
// only added; they stay until the program ends.

#include <cstdlib>
#include <memory>
#include <vector>

#include "engine/graphics/Texture.h"

namespace engine {

class AtlasPage : public Texture {
public:
    static constexpr int kSide = 2048;

    explicit AtlasPage(int channels);
    /// Finds room and copies the picture there; false when the page is full.
    bool Add(int width, int height, const uint8_t* bytes, int& x, int& y);
    uint32_t OnGpu() override;

private:
    struct Shelf {
        int top, height, used;
    };
    bool FindRoom(int width, int height, int& x, int& y);

    int channels;
    struct FreeBytes {
        void operator()(uint8_t* memory) const { std::free(memory); }
    };
    std::unique_ptr<uint8_t[], FreeBytes> bytes;  // what isn't used costs no memory
    std::vector<Shelf> shelves;
    int changedTop = kSide;  // the rows that the graphics card doesn't have yet
    int changedBottom = 0;
};

class Atlas {
public:
    static constexpr int kLargestPicture = 600;

    struct Place {
        std::shared_ptr<Texture> page;
        int x = 0;
        int y = 0;
    };

    /// One channel for letters, four for pictures.
    explicit Atlas(int channels) : channels(channels) {}
    Place Add(int width, int height, const uint8_t* bytes);

    static Atlas& Letters();
    static Atlas& Pictures();

private:
    int channels;
    std::vector<std::shared_ptr<AtlasPage>> pages;
};

}  // namespace engine
