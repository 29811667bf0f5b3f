#pragma once

// A picture in ordinary memory: rows of red, green, blue and opacity, one byte each, from the top down.

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "engine/Files.h"

namespace engine {

struct Pixels {
    int width = 0;
    int height = 0;
    std::vector<uint8_t> rgba;
    bool isPremultiplied = false;

    Pixels() = default;
    Pixels(int width, int height) : width(width), height(height), rgba(size_t(width) * size_t(height) * 4) {}

    const uint8_t* At(int x, int y) const { return &rgba[(size_t(y) * size_t(width) + size_t(x)) * 4]; }
    uint8_t* At(int x, int y) { return &rgba[(size_t(y) * size_t(width) + size_t(x)) * 4]; }

    /// Decodes PNG, JPEG or SVG. Vector art is drawn at its own size times the scale; other pictures keep
    /// their size. None when the bytes are no picture, or one larger than any card could show.
    static std::optional<Pixels> Decode(ByteView bytes, float vectorScale = 1);
    static std::optional<Pixels> Load(const std::string& path, float vectorScale = 1);
    /// Multiplies the colours by their alpha, as blending needs it; only the first call does so.
    void Premultiply();
    bool SavePng(const std::string& path) const;
};

}  // namespace engine
