/*
 * Packs pictures in rows onto square pages and uploads them only when a page's texture is asked
 * for. Atlas::Add tries its pages in turn and opens a new one when none has room; the page just
 * records the place and the drawer. GlTexture makes the texture if needed, then calls the drawers
 * of the pictures that aren't on the card yet and sends them.
 */
#include "engine/graphics/Atlas.h"

#include <epoxy/gl.h>

#include <algorithm>
#include <cstring>

#include "engine/graphics/Mipmaps.h"

namespace engine {

namespace {

// Pictures have mipmaps down to a quarter of their size. With this gap, neighbours don't mix there.
constexpr int kMipmapLevels = 2;
constexpr int kGap = 1 << kMipmapLevels;

/// The size plus a gap, rounded up so that the next picture begins on a whole pixel of each mipmap.
int RoomFor(int size) { return (size + 2 * kGap - 1) / kGap * kGap; }

}  // namespace

bool AtlasPage::FindRoom(int width, int height, int& x, int& y) {
    Shelf* best = nullptr;
    for (Shelf& shelf : shelves)
        if (height <= shelf.height && width <= kSide - shelf.used && (!best || shelf.height < best->height))
            best = &shelf;
    const int top = shelves.empty() ? kGap : shelves.back().top + shelves.back().height;
    // A shelf much higher than needed is passed over while the page has space for a new one: at
    // height 40 the limit is 40 + 10 + 4 = 54, so a shelf of 60 is used only if no new one fits.
    const bool wasteful = best && best->height > height + height / 4 + kGap;
    if ((!best || wasteful) && top + height <= kSide) best = &shelves.emplace_back(Shelf{top, height, kGap});
    if (!best) return false;
    x = best->used;
    y = best->top;
    best->used += width;
    return true;
}

bool AtlasPage::Add(int width, int height, const Drawer& draw, int& x, int& y) {
    // A size of 10 takes 16 and a size of 8 takes 12, so 4 to 7 empty pixels follow a picture, and
    // x and y stay multiples of 4.
    if (!FindRoom(RoomFor(width), RoomFor(height), x, y)) return false;
    pictures.push_back({x, y, width, height, draw});
    return true;
}

void AtlasPage::Make() {
    glBindTexture(GL_TEXTURE_2D, texture.Make());
    const bool areLetters = channels == 1;
    glTexImage2D(GL_TEXTURE_2D, 0, areLetters ? GL_R8 : GL_RGBA8, kSide, kSide, 0,
                 areLetters ? GL_RED : GL_RGBA, GL_UNSIGNED_BYTE, nullptr);
    if (!areLetters) AllocateMipmaps(kSide, kSide, kMipmapLevels);
    // Letters are stored as distances to their outline, which averaging in mipmaps would falsify.
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAX_LEVEL, areLetters ? 0 : kMipmapLevels);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, areLetters ? GL_LINEAR : GL_LINEAR_MIPMAP_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
    // A new texture is empty, so GlTexture must send all pictures again.
    sent = 0;
}

/// Uploads the picture with an empty frame around it, since the page itself is never cleared.
void AtlasPage::Send(const Picture& picture) const {
    // The frame is one gap before the picture and the rest of its room behind it, so 10 by 8
    // pixels become 20 by 16. It overlaps only the empty gaps of the neighbours.
    const int width = kGap + RoomFor(picture.width), height = kGap + RoomFor(picture.height);
    const auto bytesOf = [&](int pixels) { return size_t(pixels) * size_t(channels); };
    std::vector<uint8_t> framed(bytesOf(width * height));
    // The drawer must return width * height * channels bytes, row by row without padding.
    const std::vector<uint8_t> bytes = picture.draw();
    for (int row = 0; row < picture.height; ++row)
        std::memcpy(&framed[bytesOf((kGap + row) * width + kGap)], &bytes[bytesOf(row * picture.width)],
                    bytesOf(picture.width));
    const int x = picture.x - kGap, y = picture.y - kGap;
    glTexSubImage2D(GL_TEXTURE_2D, 0, x, y, width, height, channels == 1 ? GL_RED : GL_RGBA, GL_UNSIGNED_BYTE,
                    framed.data());
    if (channels != 1) FillMipmaps(framed.data(), x, y, width, height, kMipmapLevels);
}

uint32_t AtlasPage::GlTexture() {
    if (!texture.IsMade()) Make();
    if (sent == pictures.size()) return texture.Get();
    glBindTexture(GL_TEXTURE_2D, texture.Get());
    for (; sent < pictures.size(); ++sent) Send(pictures[sent]);
    return texture.Get();
}

Atlas::Place Atlas::Add(int width, int height, const AtlasPage::Drawer& draw) {
    Place place;
    for (const auto& page : pages)
        if (page->Add(width, height, draw, place.x, place.y)) return place.page = page, place;
    pages.push_back(std::make_shared<AtlasPage>(channels));
    place.page = pages.back();
    pages.back()->Add(width, height, draw, place.x, place.y);
    return place;
}

bool Atlas::Has(const Texture& texture) const {
    return std::any_of(pages.begin(), pages.end(), [&](const auto& page) { return page.get() == &texture; });
}

Atlas& Atlas::Letters() {
    // Made at first use. The single channel selects GL_R8 without mipmaps in AtlasPage::Make.
    static Atlas letters(1);
    return letters;
}

Atlas& Atlas::Pictures() {
    static Atlas pictures(4);
    return pictures;
}

}  // namespace engine
