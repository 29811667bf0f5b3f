/*
 * Decodes pictures through SDL_image into plain RGBA bytes, and saves them as PNG. Load reads a
 * file and passes it to Decode, which draws vector art at the wanted scale, converts the result to
 * one format and copies it row by row. SDL's surfaces and streams are held by owners that free
 * them on every way out.
 */
#include "engine/graphics/Pixels.h"

#include <SDL_image.h>

#include <cmath>
#include <cstring>
#include <fstream>
#include <iterator>
#include <memory>
#include <utility>

#include "engine/Numbers.h"

namespace engine {

namespace {

constexpr int kLargestSide = 8192;

struct FreeSurface {
    void operator()(SDL_Surface* surface) const { SDL_FreeSurface(surface); }
};
using Surface = std::unique_ptr<SDL_Surface, FreeSurface>;

struct CloseStream {
    void operator()(SDL_RWops* stream) const { SDL_RWclose(stream); }
};
using Stream = std::unique_ptr<SDL_RWops, CloseStream>;

// The stream reads the caller's bytes in place, so they must outlive it. Decode has already
// refused sizes that an int can't hold.
Stream Open(ByteView bytes) {
    return Stream(SDL_RWFromConstMem(bytes.data(), static_cast<int>(bytes.size())));
}

Surface DecodeVectorArt(ByteView bytes, float scale) {
    // Drawn once at its own size to learn the width, then again from a new stream, since the first
    // has been read. A width of 64 at scale 1.5 asks for 96; the height of 0 lets SDL_image keep
    // the proportions.
    Surface natural(IMG_LoadSVG_RW(Open(bytes).get()));
    if (!natural || scale == 1) return natural;
    const auto width = ToInteger<int>(std::round(static_cast<float>(natural->w) * scale));
    if (width < 1 || width > kLargestSide) return nullptr;
    return Surface(IMG_LoadSizedSVG_RW(Open(bytes).get(), width, 0));
}

}  // namespace

std::optional<Pixels> Pixels::Decode(ByteView bytes, float vectorScale) {
    if (bytes.empty() || bytes.size() > INT32_MAX) return std::nullopt;
    const Surface decoded = IMG_isSVG(Open(bytes).get()) ? DecodeVectorArt(bytes, vectorScale)
                                                         : Surface(IMG_Load_RW(Open(bytes).get(), 0));
    if (!decoded || decoded->w > kLargestSide || decoded->h > kLargestSide) return std::nullopt;
    const Surface surface(SDL_ConvertSurfaceFormat(decoded.get(), SDL_PIXELFORMAT_RGBA32, 0));
    if (!surface) return std::nullopt;

    Pixels pixels(surface->w, surface->h);
    const size_t row = size_t(surface->w) * 4;
    // A surface's rows may be padded, so its pitch can be larger than the row that is copied.
    for (int y = 0; y < surface->h; ++y)
        std::memcpy(pixels.At(0, y), static_cast<const uint8_t*>(surface->pixels) + y * surface->pitch, row);
    return pixels;
}

std::optional<Pixels> Pixels::Load(const std::string& path, float vectorScale) {
    std::ifstream file(path, std::ios::binary);
    if (!file) return std::nullopt;
    const Bytes bytes{std::istreambuf_iterator<char>(file), {}};
    return Decode(bytes, vectorScale);
}

void Pixels::Premultiply() {
    if (std::exchange(isPremultiplied, true)) return;
    for (size_t i = 0; i < rgba.size(); i += 4)
        for (size_t part = 0; part < 3; ++part)
            rgba[i + part] = static_cast<uint8_t>((rgba[i + part] * rgba[i + 3] + 127) / 255);
}

bool Pixels::SavePng(const std::string& path) const {
    // The surface borrows these pixels and doesn't free them; saving only reads, which permits the
    // const_cast.
    const Surface surface(SDL_CreateRGBSurfaceWithFormatFrom(const_cast<uint8_t*>(rgba.data()), width, height,
                                                             32, width * 4, SDL_PIXELFORMAT_RGBA32));
    return surface && IMG_SavePNG(surface.get(), path.c_str()) == 0;
}

}  // namespace engine
