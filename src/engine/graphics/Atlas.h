#pragma once

// Packs many small pictures into few large textures, so that a whole screen is drawn with a handful of draw
// calls. Pictures are only added; they stay until the program ends.

#include <functional>
#include <memory>
#include <vector>

#include "engine/graphics/Texture.h"

namespace engine {

class AtlasPage : public Texture {
public:
    static constexpr int kSide = 2048;
    /// Returns a picture's pixels. Called for each upload to the graphics card, since the page keeps no copy.
    using Drawer = std::function<std::vector<uint8_t>()>;

    explicit AtlasPage(int channels) : Texture(kSide, kSide), channels(channels) {}
    /// Finds room for the picture; false when the page is full.
    bool Add(int width, int height, const Drawer& draw, int& x, int& y);
    uint32_t GlTexture() override;

private:
    struct Shelf {
        int top, height, used;
    };
    struct Picture {
        int x, y, width, height;
        Drawer draw;
    };
    bool FindRoom(int width, int height, int& x, int& y);
    void Make();
    void Send(const Picture& picture) const;

    int channels;
    std::vector<Shelf> shelves;
    std::vector<Picture> pictures;
    size_t sent = 0;  // how many of the pictures are on the graphics card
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
    Place Add(int width, int height, const AtlasPage::Drawer& draw);

    bool Has(const Texture& texture) const;

    static Atlas& Letters();
    static Atlas& Pictures();

private:
    int channels;
    std::vector<std::shared_ptr<AtlasPage>> pages;
};

}  // namespace engine
