#pragma once

// Vector art takes long to draw, and one scene shows much of what the last one did. So each picture's file is
// drawn once for the whole program, and all can be drawn beside the game before they are needed.

#include <optional>
#include <string>

#include "engine/graphics/Texture.h"

namespace engine {

class PictureFiles {
public:
    /// Begins to draw all pictures below this folder beside the game, once for the program.
    static void DrawAhead(const std::string& folder);
    /// Premultiplied, as the card wants it. None when the file is no picture.
    static std::optional<Pixels> Read(const std::string& file);

    /// The file's only texture. Who has read the file already hands its pixels over.
    static std::shared_ptr<Texture> TextureOf(const std::string& file, std::optional<Pixels> read = {});
    /// The file as it is now: a download may put another picture in its place.
    static std::string VersionOf(const std::string& file);
};

}  // namespace engine
