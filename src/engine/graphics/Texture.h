#pragma once

// A picture that can be drawn. A packed copy stays in main memory after the upload to the graphics card,
// since a new OpenGL context needs another upload.

#include <memory>
#include <string>

#include "engine/Assets.h"
#include "engine/graphics/Gpu.h"
#include "engine/graphics/PackedPixels.h"

namespace engine {

class Texture : public Asset {
public:
    explicit Texture(Pixels pixels);
    /// From a picture file, which is only read when its size or its pixels are needed.
    explicit Texture(std::string file) : file(std::move(file)) {}
    /// A white texture, for things that have only a colour.
    static const std::shared_ptr<Texture>& White();

    int Width() const { return Read(), width; }
    int Height() const { return Read(), height; }
    /// The OpenGL texture, uploaded at the first call, with premultiplied alpha.
    virtual uint32_t GlTexture();

protected:
    Texture(int width, int height) : width(width), height(height) {}

    mutable int width = 0;
    mutable int height = 0;
    GpuTexture texture;

private:
    void Read() const;

    mutable std::string file;  // until it is read
    mutable std::shared_ptr<const PackedPixels> picture;
};

/// For models. Found at the same paths as sprites, but never part of an atlas.
template <>
struct AssetTraits<Texture> {
    static const AssetClass& Class();
};

/// A picture that a camera draws. Without a graphics card it only knows its size.
class RenderTexture : public Texture {
public:
    enum class Format : uint8_t { Default, Rgb565 };

    RenderTexture(int width, int height, Format format = Format::Default)
        : Texture(width, height), format(format) {}

    /// False when the graphics card has no room for it, or refuses that size.
    bool Create();
    uint32_t GlTexture() override;
    /// The frame buffer that draws into it; 0 when there is none.
    uint32_t Target();

private:
    Format format;
    GpuFramebuffer target;
};

}  // namespace engine
