/*
 * Turns pictures into OpenGL textures when they are first asked for. A texture starts from pixels
 * or a file name; Read trades the name for packed pixels and a size, then GlTexture unpacks them,
 * uploads them and adds smaller versions. A render texture has no picture: Create makes an empty
 * texture with a frame buffer around it, and both of its getters go through Create, so no earlier
 * call is needed.
 */
#include "engine/graphics/Texture.h"

#include <epoxy/gl.h>

#include <algorithm>
#include <bit>
#include <utility>

#include "engine/Log.h"
#include "engine/graphics/Mipmaps.h"
#include "engine/graphics/PictureFiles.h"

namespace engine {

Texture::Texture(Pixels source) : Texture(source.width, source.height) {
    // Must come before packing, since the upload sends the packed pixels as they are.
    source.Premultiply();
    picture = std::make_shared<PackedPixels>(source);
}

void Texture::Read() const {
    if (file.empty()) return;
    // The name is emptied at once, so a file is tried only once: without a result, a one-pixel
    // picture keeps size and upload working.
    picture = PictureFiles::Read(std::exchange(file, {}));
    if (!picture) picture = std::make_shared<PackedPixels>(Pixels(1, 1));
    width = picture->Width();
    height = picture->Height();
}

const AssetClass& AssetTraits<Texture>::Class() {
    static const AssetClass type{
        "texture",
        "pictures/",
        {".svg", ".png", ".jpg"},
        [](const std::string& file, const std::string&, Faults&) -> std::shared_ptr<Asset> {
            const auto texture = PictureFiles::TextureOf(file);
            // Uploaded now, rather than in the middle of a fight.
            if (GpuContext::IsThere()) texture->GlTexture();
            return texture;
        }};
    return type;
}

const std::shared_ptr<Texture>& Texture::White() {
    static const std::shared_ptr<Texture> white = [] {
        Pixels pixels(2, 2);  // with a mipmap, like other textures
        std::fill(pixels.rgba.begin(), pixels.rgba.end(), uint8_t{255});
        return std::make_shared<Texture>(std::move(pixels));
    }();
    return white;
}

uint32_t Texture::GlTexture() {
    if (texture.IsMade()) return texture.Get();
    Read();
    const Pixels pixels = picture->Unpack();
    glBindTexture(GL_TEXTURE_2D, texture.Make());
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, width, height, 0, GL_RGBA, GL_UNSIGNED_BYTE, pixels.rgba.data());
    // Halvings until the longer side is one pixel: 300 has a bit width of 9, so 8 versions follow,
    // with 150, 75, 37, 18, 9, 4, 2 and 1.
    const int versions = std::bit_width(static_cast<unsigned>(std::max(width, height))) - 1;
    AllocateMipmaps(width, height, versions);
    FillMipmaps(pixels.rgba.data(), 0, 0, width, height, versions);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR_MIPMAP_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
    return texture.Get();
}

bool RenderTexture::Create() {
    if (!GpuContext::IsThere()) return true;
    if (target.IsMade()) return true;
    GLint largest = 0;
    glGetIntegerv(GL_MAX_TEXTURE_SIZE, &largest);
    if (width < 1 || height < 1 || width > largest || height > largest) return false;

    // Older errors must go, or the check at the end would take them for a failure here.
    while (glGetError() != GL_NO_ERROR) {
    }
    glBindTexture(GL_TEXTURE_2D, texture.Make());
    const GLint inner = format == Format::Default ? GL_RGBA8 : GL_RGB565;
    glTexImage2D(GL_TEXTURE_2D, 0, inner, width, height, 0, GL_RGBA, GL_UNSIGNED_BYTE, nullptr);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAX_LEVEL, 0);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);

    GLint drawnInto = 0;
    // The getters may call this in the middle of drawing, so the frame buffer in use is bound
    // again afterwards.
    glGetIntegerv(GL_FRAMEBUFFER_BINDING, &drawnInto);
    glBindFramebuffer(GL_FRAMEBUFFER, target.Make());
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, texture.Get(), 0);
    const bool complete = glCheckFramebufferStatus(GL_FRAMEBUFFER) == GL_FRAMEBUFFER_COMPLETE;
    glClearColor(0, 0, 0, 0);
    glClear(GL_COLOR_BUFFER_BIT);
    glBindFramebuffer(GL_FRAMEBUFFER, static_cast<GLuint>(drawnInto));
    if (complete && glGetError() == GL_NO_ERROR) return true;
    // Both go, so that the next call starts over instead of stopping at IsMade.
    target.Free();
    texture.Free();
    return false;
}

uint32_t RenderTexture::GlTexture() { return Create() ? texture.Get() : 0; }

uint32_t RenderTexture::Target() { return Create() ? target.Get() : 0; }

}  // namespace engine
