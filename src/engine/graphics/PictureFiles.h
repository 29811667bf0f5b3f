#pragma once

// Vector art takes long to rasterise, and scenes share many pictures. So each file is rasterised once and
// kept until the program ends; background threads can do that before the pictures are needed.

#include <memory>
#include <string>

#include "engine/graphics/PackedPixels.h"
#include "engine/graphics/Texture.h"

namespace engine {

class PictureFiles {
public:
    /// Starts background threads that rasterise all pictures below this folder. Only the first call does so.
    static void DrawAhead(const std::string& folder);
    /// For a file that will be read soon: rasterises it now, unless that is done or left to DrawAhead.
    static void Prepare(const std::string& file);
    /// With premultiplied alpha. None, with an error in the log, when the file is no picture.
    static std::shared_ptr<const PackedPixels> Read(const std::string& file);

    /// The file's texture, shared by everything that shows it.
    static std::shared_ptr<Texture> TextureOf(const std::string& file);
    /// The path and the time of its last change, as a key for caches: a download may replace the picture.
    static std::string VersionOf(const std::string& file);
};

}  // namespace engine
