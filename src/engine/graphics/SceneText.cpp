/*
 * Turns a line of text into textured quads in the world and hands them to the renderer as one
 * thing. SetText only marks the layout as old; the next Draw renews it. The corners are rebuilt in
 * each Draw, so they follow the object when it moves.
 */
#include "engine/graphics/SceneText.h"

#include <glm/packing.hpp>

namespace engine {

REGISTER_COMPONENT(SceneText);

void SceneText::SetText(std::string_view to) {
    if (to == text) return;
    text = to;
    isOld = true;
}

void SceneText::LayOut() {
    TextStyle style;
    style.size = Size;
    style.weight = FontWeight::Bold;
    style.wrap = false;
    layout = TextLayout::Make(text, style);
    const float width = layout.size.x;
    if (MostWidth > 0 && width > MostWidth) {
        // Letters scale with the width: a text 5 wide with MostWidth 4 gets 0.8 of its size. It is
        // laid out again so that the pen positions fit.
        style.size *= MostWidth / width;
        layout = TextLayout::Make(text, style);
    }
    isOld = false;
}

void SceneText::Draw(SceneRenderer& renderer, const SceneView&) {
    if (text.empty()) return;
    if (isOld) LayOut();
    Font& font = Font::Get(layout.style.weight);
    std::shared_ptr<Texture> page;
    corners.clear();
    Mesh::Vertex corner;
    corner.color = glm::packUnorm4x8(Color);
    for (const TextLayout::Letter& letter : layout.letters) {
        const Font::Glyph& glyph = font.Picture(letter.letter);
        if (!glyph.page) continue;
        page = glyph.page;  // assumes that all letters of the line are on one page
        // Subtracting half the size puts the middle of the text at the object's origin.
        const vec2 pen = letter.pen - layout.size / 2.0f;
        for (const vec2 side : {vec2(0, 0), vec2(1, 0), vec2(1, 1), vec2(0, 1)}) {
            const float x = pen.x + glm::mix(glyph.left, glyph.right, side.x) * letter.size;
            const float y = pen.y + glm::mix(glyph.bottom, glyph.top, side.y) * letter.size;
            corner.position = Owner().ToWorld({x, y, 0});
            corner.onTexture = {glm::mix(glyph.u0, glyph.u1, side.x),
                                1 - glm::mix(glyph.v1, glyph.v0, side.y)};
            corners.push_back(corner);
        }
    }
    if (page) OwnMaterial().Texture = page;
    renderer.AddQuads(corners, ShownMaterial());
}

}  // namespace engine
