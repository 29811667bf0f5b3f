#pragma once

// Two-dimensional things to draw over the scene: rectangles, sprites, texts. A list is filled once and drawn
// in each frame until something in it changes, with a few draw calls however long it is. Positions are pixels
// from the lower left corner, after the transform that is set while filling.

#include <array>
#include <glm/mat3x2.hpp>
#include <glm/vec2.hpp>
#include <glm/vec4.hpp>
#include <memory>
#include <vector>

#include "engine/graphics/Gpu.h"
#include "engine/graphics/Sprite.h"
#include "engine/graphics/TextLayout.h"

namespace engine {

struct Rect {
    glm::vec2 from{0};  // lower left
    glm::vec2 to{0};    // upper right

    glm::vec2 Size() const { return to - from; }
    glm::vec2 Center() const { return (from + to) / 2.0f; }
    bool Contains(glm::vec2 point) const {
        return point.x >= from.x && point.y >= from.y && point.x < to.x && point.y < to.y;
    }
    /// The smallest upright rectangle around this one, after the transform.
    Rect Transformed(const glm::mat3x2& by) const;
};

/// How much of a picture shows, and from which side it grows.
struct Fill {
    enum class Way : uint8_t { Whole, FromLeft, FromRight, FromBottom, FromTop, Clockwise, Counterclockwise };
    Way way = Way::Whole;
    float amount = 1;
    float start = 0;  // for the round ones: degrees clockwise from the top
};

class DrawList {
public:
    void Clear();
    int Quads() const { return static_cast<int>(quads.size()); }
    /// How many draw calls it takes at most.
    int Steps() const { return static_cast<int>(steps.size()); }
    /// Whether an opaque rectangle hides everything below the list.
    bool CoversScreen() const { return coversScreen; }

    // These hold for what is added after them.
    void SetTransform(const glm::mat3x2& value) { transform = value; }
    void SetTint(glm::vec4 value) { tint = value; }
    /// Adds light instead of covering what lies behind.
    void SetGlowing(bool value) { isGlowing = value; }
    /// Clips what follows to this rectangle, within those pushed before it.
    void PushClip(const Rect& area);
    void PopClip();

    void AddRect(const Rect& area, glm::vec4 color = glm::vec4(1));
    /// The texture's first row is at the top of the area.
    void AddTexture(const std::shared_ptr<Texture>& texture, const Rect& area,
                    glm::vec4 color = glm::vec4(1));
    /// A sprite with a border keeps its corners and stretches between them, also while it fills up.
    void AddSprite(const Sprite& sprite, const Rect& area, glm::vec4 color = glm::vec4(1), Fill fill = {});
    /// Draws the text's first letters, at most that many. The position is the lower left corner of its box.
    void AddText(const TextLayout& text, glm::vec2 at = {0, 0}, size_t most = SIZE_MAX);

    /// Draws into the bound frame buffer, which has this size in pixels.
    void Draw(int width, int height);

private:
    static constexpr int kTextures = 8;  // that one draw call can use

    struct Vertex {
        glm::vec2 position;
        glm::vec2 onTexture;
        uint32_t color;
        uint32_t outline;
        uint8_t slot;
        uint8_t outlineWidth;  // of a letter, as a part of Font::kReach
    };
    using Quad = std::array<Vertex, 4>;
    struct Step {
        int first;
        Rect clip;
        bool hasClip;
        std::array<std::shared_ptr<Texture>, kTextures> textures;  // letters in the last slot
    };
    struct Look {
        uint32_t color;
        uint32_t outline = 0;
        uint8_t outlineWidth = 0;
    };

    static bool CoversScreen(const Quad& quad);
    uint8_t SlotOf(const std::shared_ptr<Texture>& texture);
    Step& AddStep();
    uint32_t PackColor(glm::vec4 color) const;
    void AddQuad(const std::shared_ptr<Texture>& texture, const Rect& area, const Rect& onTexture,
                 const Look& look, std::optional<uint32_t> lowerColor = {});
    void AddRadial(const Sprite& sprite, const Rect& area, glm::vec4 color, Fill fill);
    void AddLetters(const TextLayout& text, glm::vec2 at, size_t most, bool areShadows);
    void Upload();

    glm::mat3x2 transform{1, 0, 0, 1, 0, 0};
    glm::vec4 tint{1};
    bool isGlowing = false;
    std::vector<Rect> clips;
    std::vector<Quad> quads;
    std::vector<Step> steps;

    bool coversScreen = false;
    bool isOnGpu = false;
    GpuBuffer buffer;
    GpuVertexArray layout;
};

}  // namespace engine
