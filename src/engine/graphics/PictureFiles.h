#pragma once

// Vector art takes long to draw, and one scene shows much of what the last one did. So each picture's file is
// drawn once for the whole program, and all can be drawn beside the game before they are needed.

#include <memory>
#include <string>

#include "engine/graphics/PackedPixels.h"
#include "engine/graphics/Texture.h"

namespace engine {

class PictureFiles {
public:
    /// Begins to draw all pictures below this folder beside the game, once for the program.
    static void DrawAhead(const std::string& folder);
    /// For a file that will be read soon: draws it now, unless that happens beside the game.
    static void Prepare(const std::string& file);
    /// Premultiplied, as the card wants it. None, with an error in the log, when the file is no picture.
    static std::shared_ptr<const PackedPixels> Read(const std::string& file);

    /// The file's only texture.
    static std::shared_ptr<Texture> TextureOf(const std::string& file);
    /// The file as it is now: a download may put another picture in its place.
    static std::string VersionOf(const std::string& file);
};

}  // namespace engine
