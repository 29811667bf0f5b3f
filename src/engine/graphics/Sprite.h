#pragma once

// A picture for the user interface, with a pivot and a border that doesn't stretch. Small sprites share a few
// large textures. Vector art states its border itself: <svg data-border="left bottom right top" ...>.

#include <glm/vec2.hpp>
#include <memory>
#include <string>

#include "engine/Assets.h"
#include "engine/graphics/Texture.h"

namespace engine {

class Sprite : public Asset {
public:
    /// Sides that keep their width while the middle stretches.
    struct Border {
        float left = 0, bottom = 0, right = 0, top = 0;
        bool IsNone() const { return left == 0 && bottom == 0 && right == 0 && top == 0; }
    };
    /// Where it lies on its texture; (0, 0) is the upper left corner.
    struct Region {
        std::shared_ptr<Texture> texture;
        glm::vec2 from{0};
        glm::vec2 to{1};
    };

    /// From a picture file. It takes room on a texture only when it is first shown.
    explicit Sprite(std::string file);
    /// From a texture that was created at run time.
    explicit Sprite(std::shared_ptr<Texture> texture, glm::vec2 pivot = {0.5f, 0.5f});

    /// Whether the file holds a picture at all.
    bool CanBeRead() const;
    glm::vec2 Size() const;
    const Region& OnTexture() const;

    Border border;
    glm::vec2 pivot{0.5f, 0.5f};  // from the lower left corner, as a part of the size

private:
    std::string file;
    mutable Region region;
    mutable glm::vec2 size{0};  // 0 until it is needed, unless the file's head states it
};

template <>
struct AssetTraits<Sprite> {
    static const AssetClass& Class();
};

}  // namespace engine
