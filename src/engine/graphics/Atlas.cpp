#include "engine/graphics/Atlas.h"

#include <epoxy/gl.h>

#include <algorithm>
#include <cstring>
#include <new>

#include "engine/graphics/SmallerVersions.h"

namespace engine {

namespace {

// Pictures are drawn at down to a quarter of their size: this much room keeps neighbours apart there.
constexpr int kSmallerVersions = 2;
constexpr int kGap = 1 << kSmallerVersions;

}  // namespace

AtlasPage::AtlasPage(int channels)
    : Texture(kSide, kSide),
      channels(channels),
      bytes(static_cast<uint8_t*>(std::calloc(size_t(kSide) * kSide, size_t(channels)))) {
    if (!bytes) throw std::bad_alloc();
}

bool AtlasPage::FindRoom(int width, int height, int& x, int& y) {
    Shelf* best = nullptr;
    for (Shelf& shelf : shelves)
        if (height <= shelf.height && width <= kSide - shelf.used && (!best || shelf.height < best->height))
            best = &shelf;
    const int top = shelves.empty() ? kGap : shelves.back().top + shelves.back().height;
    const bool wasteful = best && best->height > height + height / 4 + kGap;
    if ((!best || wasteful) && top + height <= kSide) best = &shelves.emplace_back(Shelf{top, height, kGap});
    if (!best) return false;
    x = best->used;
    y = best->top;
    best->used += width;
    return true;
}

bool AtlasPage::Add(int width, int height, const uint8_t* picture, int& x, int& y) {
    const auto roundUp = [](int size) { return (size + 2 * kGap - 1) / kGap * kGap; };
    if (!FindRoom(roundUp(width), roundUp(height), x, y)) return false;
    const size_t row = size_t(width) * size_t(channels);
    for (int line = 0; line < height; ++line)
        std::memcpy(&bytes[(size_t(y + line) * kSide + size_t(x)) * size_t(channels)],
                    picture + size_t(line) * row, row);
    changedTop = std::min(changedTop, y - kGap);  // the room between two pictures, too
    changedBottom = std::max(changedBottom, std::min(kSide, y + roundUp(height)));
    return true;
}

uint32_t AtlasPage::OnGpu() {
    const GLint inner = channels == 1 ? GL_R8 : GL_RGBA8;
    const GLenum format = channels == 1 ? GL_RED : GL_RGBA;
    if (!texture.IsMade()) {
        glBindTexture(GL_TEXTURE_2D, texture.Make());
        glTexImage2D(GL_TEXTURE_2D, 0, inner, kSide, kSide, 0, format, GL_UNSIGNED_BYTE, nullptr);
        if (channels != 1) ReserveSmallerVersions(kSide, kSide, kSmallerVersions);
        // Letters keep their distance to the edge, which must not be averaged over a larger area.
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAX_LEVEL, channels == 1 ? 0 : kSmallerVersions);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER,
                        channels == 1 ? GL_LINEAR : GL_LINEAR_MIPMAP_LINEAR);
        changedTop = 0;  // also in the memory of a new window: all that was added
        changedBottom = shelves.empty() ? 0 : shelves.back().top + shelves.back().height;
    }
    if (changedTop >= changedBottom) return texture.Get();
    glBindTexture(GL_TEXTURE_2D, texture.Get());
    const uint8_t* const changed = &bytes[size_t(changedTop) * kSide * size_t(channels)];
    glTexSubImage2D(GL_TEXTURE_2D, 0, 0, changedTop, kSide, changedBottom - changedTop, format,
                    GL_UNSIGNED_BYTE, changed);
    if (channels != 1)
        FillSmallerVersions(changed, kSide, changedTop, changedBottom - changedTop, kSmallerVersions);
    changedTop = kSide;
    changedBottom = 0;
    return texture.Get();
}

Atlas::Place Atlas::Add(int width, int height, const uint8_t* bytes) {
    Place place;
    for (const auto& page : pages)
        if (page->Add(width, height, bytes, place.x, place.y)) return place.page = page, place;
    pages.push_back(std::make_shared<AtlasPage>(channels));
    place.page = pages.back();
    pages.back()->Add(width, height, bytes, place.x, place.y);
    return place;
}

Atlas& Atlas::Letters() {
    static Atlas letters(1);
    return letters;
}

Atlas& Atlas::Pictures() {
    static Atlas pictures(4);
    return pictures;
}

}  // namespace engine
