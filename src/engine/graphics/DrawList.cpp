/*
 * Collects quads and draws them in the order they were added. Transform, tint and glow are worked
 * into the corners while adding, so later changes leave earlier quads alone. Steps divide the
 * quads into runs that share one clip and one set of textures; a new one begins when the clip
 * changes or no slot is left for a texture, and Draw makes one call of each that has quads. The
 * quads are uploaded in the first Draw after a change. Colours are multiplied by their opacity
 * beforehand, which both the shader and the blending count on.
 */
#include "engine/graphics/DrawList.h"

#include <epoxy/gl.h>

#include <algorithm>
#include <cmath>
#include <cstddef>
#include <glm/common.hpp>
#include <glm/packing.hpp>
#include <glm/trigonometric.hpp>
#include <glm/vec3.hpp>
#include <numbers>
#include <span>

#include "engine/graphics/Atlas.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/DrawCalls.h"

namespace engine {

namespace {

// Turns pixels into OpenGL's range from -1 to 1: in a width of 800, x = 200 becomes -0.5. The kind
// is the texture slot and the outline's width, and stays flat because neither may be blended
// between corners.
const char* const kListVertexText = R"(
layout(location = 0) in vec2 position;
layout(location = 1) in vec2 onTexture;
layout(location = 2) in vec4 color;
layout(location = 3) in vec4 outline;
layout(location = 4) in uvec2 kind;
uniform vec2 size;
out vec2 uv;
out vec4 tint;
flat out vec4 edge;
flat out uvec2 how;
void main() {
    uv = onTexture;
    tint = color;
    edge = outline;
    how = kind;
    gl_Position = vec4(position / size * 2.0 - 1.0, 0.0, 1.0);
}
)";

// Pictures are multiplied by their tint; letters use only the red channel, as a distance. The
// switch picks the sampler by a constant, as GLSL does not define an index that varies within a
// draw. On the outline a letter's face is 0.5, and it goes from 0 to 1 within one screen pixel,
// which smooths the edge at any size. The outline's colour fills what the face leaves open.
const char* const kFragmentText = R"(
uniform sampler2D pictures[8];
uniform float letterReach;  // of a letter's distance field, as a part of its texture
in vec2 uv;
in vec4 tint;
flat in vec4 edge;
flat in uvec2 how;
out vec4 result;

// As sharp as the side that is squeezed less: the edge of a stretched frame must look like its corners.
vec4 Look(sampler2D picture, vec2 right, vec2 up) {
    vec2 size = vec2(textureSize(picture, 0));
    float texels = min(length(right * size), length(up * size));
    return textureLod(picture, uv, log2(max(texels, 0.001)));
}

vec4 Read() {
    vec2 right = dFdx(uv);
    vec2 up = dFdy(uv);
    switch (how.x) {
        case 0u: return Look(pictures[0], right, up);
        case 1u: return Look(pictures[1], right, up);
        case 2u: return Look(pictures[2], right, up);
        case 3u: return Look(pictures[3], right, up);
        case 4u: return Look(pictures[4], right, up);
        case 5u: return Look(pictures[5], right, up);
        case 6u: return Look(pictures[6], right, up);
        default: return Look(pictures[7], right, up);
    }
}

void main() {
    vec4 found = Read();
    if (how.x < 7u) {  // a picture: letters always use the last slot, see SlotOf
        result = found * tint;
        return;
    }
    // A letter's picture tells how far the outline is: 0.5 lies on it, 0 and 1 are `reach` pixels away.
    float reach = 2.0 * letterReach / max(length(dFdx(uv)) + length(dFdy(uv)), 0.000001);
    float distance = (found.r - 0.5) * 2.0 * reach;
    float face = clamp(distance + 0.5, 0.0, 1.0);
    float around = clamp(distance + float(how.y) / 255.0 * reach + 0.5, 0.0, 1.0);
    result = tint * face + edge * around * (1.0 - tint.a * face);
}
)";

// The program keeps these uniforms, so they are set once after it is built. Only the size is set
// in each Draw.
GpuProgram& Program() {
    static GpuProgram program;
    if (!program.IsMade() && BuildProgram(program, "DrawList", kListVertexText, kFragmentText)) {
        glUseProgram(program.Get());
        const int slots[] = {0, 1, 2, 3, 4, 5, 6, 7};
        glUniform1iv(glGetUniformLocation(program.Get(), "pictures"), 8, slots);
        glUniform1f(glGetUniformLocation(program.Get(), "letterReach"),
                    float(Font::kReachInPixels) / AtlasPage::kSide);
    }
    return program;
}

Rect Overlap(const Rect& a, const Rect& b) {
    const glm::vec2 from = glm::max(a.from, b.from);
    // Rectangles that don't meet give an empty one instead of a negative size, which glScissor
    // would refuse: 0 to 10 and 20 to 30 become 20 to 20.
    return {from, glm::max(from, glm::min(a.to, b.to))};
}

/// The part of a picture that shows, when it grows from one side.
Rect CutToFill(const Rect& area, Fill fill) {
    // The side it grows from stays in place. An area from 100 to 300, a quarter filled from the
    // right, becomes 250 to 300. The other ways leave the area whole.
    Rect cut = area;
    const glm::vec2 shown = area.Size() * std::clamp(fill.amount, 0.0f, 1.0f);
    if (fill.way == Fill::Way::FromLeft) cut.to.x = area.from.x + shown.x;
    if (fill.way == Fill::Way::FromRight) cut.from.x = area.to.x - shown.x;
    if (fill.way == Fill::Way::FromBottom) cut.to.y = area.from.y + shown.y;
    if (fill.way == Fill::Way::FromTop) cut.from.y = area.to.y - shown.y;
    return cut;
}

/// Where a point of the area lies on the texture, whose rows go down.
glm::vec2 Follow(glm::vec2 point, const Rect& area, const Rect& onTexture) {
    // The lower limit on the size avoids dividing by zero in an empty area. Upwards in the area
    // means towards the first row, hence the swapped y below.
    const glm::vec2 part = (point - area.from) / glm::max(area.Size(), glm::vec2(1e-6f));
    return {glm::mix(onTexture.from.x, onTexture.to.x, part.x),
            glm::mix(onTexture.to.y, onTexture.from.y, part.y)};
}

/// The point on the edge of a square around (0, 0), that many degrees clockwise from its top.
glm::vec2 OnSquare(float degrees) {
    const float angle = glm::radians(degrees);
    const glm::vec2 direction{std::sin(angle), std::cos(angle)};
    // Dividing by the longer component moves the point from the circle out to the square: 45
    // degrees gives (0.71, 0.71) and then (1, 1).
    return direction / std::max(std::abs(direction.x), std::abs(direction.y));
}

}  // namespace

Rect Rect::Transformed(const glm::mat3x2& by) const {
    // Begins inside out, so that the first corner sets both ends. All four corners are needed,
    // because after a rotation any of them may lie outermost.
    Rect around{glm::vec2(INFINITY), glm::vec2(-INFINITY)};
    for (const glm::vec2 corner : {from, to, {from.x, to.y}, {to.x, from.y}}) {
        const glm::vec2 point = by * glm::vec3(corner, 1);
        around = {glm::min(around.from, point), glm::max(around.to, point)};
    }
    return around;
}

void DrawList::Clear() {
    // The buffer and vertex array are kept for the next filling. Transform, tint and glow go back
    // to their defaults, so nothing set for the old content affects the new.
    quads.clear();
    steps.clear();
    clips.clear();
    transform = glm::mat3x2{1, 0, 0, 1, 0, 0};
    tint = glm::vec4(1);
    isGlowing = false;
    coversScreen = false;
    isOnGpu = false;
}

void DrawList::PushClip(const Rect& area) {
    // The clip is fixed in pixels here, and a later SetTransform does not move it. Under a
    // rotation it is the upright rectangle around the area. Each entry is already cut by the one
    // below it, so the last alone tells what may show.
    const Rect pixels = area.Transformed(transform);
    clips.push_back(clips.empty() ? pixels : Overlap(clips.back(), pixels));
    AddStep();
}

void DrawList::PopClip() {
    // Needs a matching PushClip, since popping an empty vector is undefined. The new step then
    // takes the clip that was in force before.
    clips.pop_back();
    AddStep();
}

bool DrawList::CoversScreen(const Quad& quad) {
    const glm::vec2 screen = Screen::Size();
    // Relies on the corner order of AddQuad. Each corner has to lie at or beyond its own corner of
    // the screen, so a quad turned upside down gives false even if it covers everything.
    const auto [lowerLeft, lowerRight, upperRight, upperLeft] =
        std::array{quad[0].position, quad[1].position, quad[2].position, quad[3].position};
    return std::max({lowerLeft.x, lowerLeft.y, lowerRight.y, upperLeft.x}) <= 0 &&
           std::min(lowerRight.x, upperRight.x) >= screen.x &&
           std::min(upperLeft.y, upperRight.y) >= screen.y;
}

DrawList::Step& DrawList::AddStep() {
    // A step that has no quads yet is used again, so a push and a pop with nothing between them
    // leave one step. Its textures are emptied either way.
    const bool isUnused = !steps.empty() && steps.back().first == Quads();
    Step& step = isUnused ? steps.back() : steps.emplace_back();
    step = {Quads(), clips.empty() ? Rect{} : clips.back(), !clips.empty(), {}};
    return step;
}

/// Letters always use the last slot, by which the shader knows them. Drivers may also compile it anew for
/// each order of textures with different formats.
uint8_t DrawList::SlotOf(const std::shared_ptr<Texture>& texture) {
    // After Clear there is no step, so the first quad opens one. This has to run before the quad
    // is added, because a new step begins at the current number of quads.
    if (steps.empty()) AddStep();
    const bool areLetters = Atlas::Letters().Has(*texture);
    const size_t first = areLetters ? kTextures - 1 : 0, end = areLetters ? kTextures : kTextures - 1;
    for (size_t slot = first; slot < end; ++slot) {
        std::shared_ptr<Texture>& held = steps.back().textures[slot];
        // Slots fill from the front and are not freed within a step, so a free one means that the
        // texture isn't held further on.
        if (!held) held = texture;
        if (held == texture) return static_cast<uint8_t>(slot);
    }
    // An eighth picture or a second page of letters begins a new step under the same clip.
    AddStep().textures[first] = texture;
    return static_cast<uint8_t>(first);
}

uint32_t DrawList::PackColor(glm::vec4 color) const {
    // Half opaque (1, 0.5, 0) becomes (0.5, 0.25, 0) with alpha 0.5. Glowing sets the alpha to 0
    // after the multiplication: the blending then keeps all of what lies behind and adds the
    // colour to it.
    glm::vec4 shown = glm::clamp(color * tint, 0.0f, 1.0f);
    shown = {glm::vec3(shown) * shown.a, isGlowing ? 0 : shown.a};
    return glm::packUnorm4x8(shown);
}

void DrawList::AddQuad(const std::shared_ptr<Texture>& texture, const Rect& area, const Rect& onTexture,
                       const Look& look, std::optional<uint32_t> lowerColor) {
    const uint8_t slot = SlotOf(texture);
    const auto corner = [&](float x, float y, float u, float v, uint32_t color) {
        const glm::vec2 pixel = transform[0] * x + transform[1] * y + transform[2];
        return Vertex{pixel, {u, v}, color, look.outline, slot, look.outlineWidth};
    };
    const uint32_t lower = lowerColor.value_or(look.color);
    // Counterclockwise from the lower left, the order that CoversScreen expects. The lower corners
    // take the texture's larger v, as its rows go down. With a lower colour the quad shades from
    // that to the look's own.
    quads.push_back({corner(area.from.x, area.from.y, onTexture.from.x, onTexture.to.y, lower),
                     corner(area.to.x, area.from.y, onTexture.to.x, onTexture.to.y, lower),
                     corner(area.to.x, area.to.y, onTexture.to.x, onTexture.from.y, look.color),
                     corner(area.from.x, area.to.y, onTexture.from.x, onTexture.from.y, look.color)});
    isOnGpu = false;
}

void DrawList::AddRect(const Rect& area, glm::vec4 color) {
    const uint32_t packed = PackColor(color);
    AddQuad(Texture::White(), area, {{0, 0}, {1, 1}}, {packed});
    // Alpha is the highest byte. A glowing rectangle has 0 there and so never counts as hiding
    // what is below.
    const bool isOpaque = packed >> 24 == 255;
    if (isOpaque && clips.empty()) coversScreen |= CoversScreen(quads.back());
}

void DrawList::AddTexture(const std::shared_ptr<Texture>& texture, const Rect& area, glm::vec4 color) {
    if (texture) AddQuad(texture, area, {{0, 0}, {1, 1}}, {PackColor(color)});
}

void DrawList::AddSprite(const Sprite& sprite, const Rect& whole, glm::vec4 color, Fill fill) {
    // Relies on the round ways standing last in the enum. They ignore the sprite's border.
    if (fill.way >= Fill::Way::Clockwise) return AddRadial(sprite, whole, color, fill);
    const Sprite::Region& region = sprite.OnTexture();
    const Look look{PackColor(color)};
    const Rect area = CutToFill(whole, fill);
    const auto addPart = [&](const Rect& part, const Rect& onTexture) {
        // Drops parts without width or height, as a missing border on one side or a fill of 0
        // produces.
        if (part.from.x < part.to.x && part.from.y < part.to.y)
            AddQuad(region.texture, part, onTexture, look);
    };
    if (sprite.border.IsNone()) {
        // The texture is cut along with the area, so a filling picture is uncovered and not
        // squeezed. Filled to half from the bottom, it shows the lower half of its rows. The y
        // values are swapped because `lower` has the larger v.
        const glm::vec2 lower = Follow(area.from, whole, {region.from, region.to});
        const glm::vec2 upper = Follow(area.to, whole, {region.from, region.to});
        return addPart(area, {{lower.x, upper.y}, {upper.x, lower.y}});
    }

    // In an area too small for the border, the border shrinks.
    const Sprite::Border& border = sprite.border;
    // How often the borders fit into the area. Borders of 10 and 10 in a width of 15 give 0.75, so
    // each is drawn 7.5 wide. The smaller ratio holds for both directions, which keeps the corners
    // in proportion.
    const glm::vec2 room =
        area.Size() /
        glm::max(glm::vec2(border.left + border.right, border.bottom + border.top), glm::vec2(1e-6f));
    const float scale = std::min({1.0f, room.x, room.y});
    const glm::vec2 perPixel = (region.to - region.from) / sprite.Size();
    const float x[] = {area.from.x, area.from.x + border.left * scale, area.to.x - border.right * scale,
                       area.to.x};
    const float y[] = {area.from.y, area.from.y + border.bottom * scale, area.to.y - border.top * scale,
                       area.to.y};
    // Not scaled: a border that shrinks still shows its whole part of the texture.
    const float u[] = {region.from.x, region.from.x + border.left * perPixel.x,
                       region.to.x - border.right * perPixel.x, region.to.x};
    const float v[] = {region.to.y, region.to.y - border.bottom * perPixel.y,
                       region.from.y + border.top * perPixel.y, region.from.y};
    // Corners keep their size, edges stretch in one direction and the middle in both.
    for (int row = 0; row < 3; ++row)
        for (int column = 0; column < 3; ++column)
            addPart({{x[column], y[row]}, {x[column + 1], y[row + 1]}},
                    {{u[column], v[row + 1]}, {u[column + 1], v[row]}});
}

void DrawList::AddRadial(const Sprite& sprite, const Rect& area, glm::vec4 color, Fill fill) {
    const Sprite::Region& region = sprite.OnTexture();
    const uint32_t packed = PackColor(color);
    const glm::vec2 center = area.Center();
    const uint8_t slot = SlotOf(region.texture);
    const auto vertex = [&](glm::vec2 onSquare) {
        const glm::vec2 point = center + onSquare * area.Size() / 2.0f;
        return Vertex{transform * glm::vec3(point, 1),
                      Follow(point, area, {region.from, region.to}),
                      packed,
                      0,
                      slot,
                      0};
    };
    // The pieces are triangles around the centre. OnSquare is stretched to the area afterwards, so
    // odd multiples of 45 degrees meet its corners even if it isn't square.
    const float sign = fill.way == Fill::Way::Clockwise ? 1 : -1;
    const float whole = std::clamp(fill.amount, 0.0f, 1.0f) * 360;
    // One piece for each eighth of the full turn, so that every corner of the area begins a new one.
    for (float at = 0; at < whole;) {
        const float angle = fill.start + sign * at;
        // Degrees to the next multiple of 45 in the direction of growth. The second fmod brings
        // negative angles into range: clockwise from -10, the remainder is 35 and 10 are left.
        // Without a break at a corner, the straight side of a piece would cut it off.
        const float toCorner = sign > 0 ? 45 - std::fmod(std::fmod(angle, 45.0f) + 45, 45.0f)
                                        : std::fmod(std::fmod(angle, 45.0f) + 45, 45.0f);
        // Counterclockwise from a multiple of 45 the rest is 0, and without this the loop would
        // never advance.
        const float next = std::min(whole, at + (toCorner < 0.01f ? 45 : toCorner));
        const Vertex end = vertex(OnSquare(fill.start + sign * next));
        // The last point is given twice, which makes the quad a triangle.
        quads.push_back({vertex({0, 0}), vertex(OnSquare(angle)), end, end});
        at = next;
    }
    // These quads bypass AddQuad, so the list has to be marked for upload here.
    isOnGpu = false;
}

void DrawList::AddText(const TextLayout& text, glm::vec2 at, size_t most) {
    // The shadows of all letters go first, because later quads cover earlier ones and a shadow
    // must not fall on a neighbouring letter.
    if (text.style.shadow.a > 0)
        AddLetters(text, at + text.style.shadowOffset * text.style.size * text.scale, most, true);
    AddLetters(text, at, most, false);
}

void DrawList::AddLetters(const TextLayout& text, glm::vec2 at, size_t most, bool areShadows) {
    Font& font = Font::Get(text.style.weight);
    const TextStyle& style = text.style;
    // The distance field ends at kReach, so a wider outline is cut to that. Half of it is stored
    // as 127.
    const float outlineWidth = std::clamp(style.outlineWidth / Font::kReach, 0.0f, 1.0f);
    Look look{0, 0, static_cast<uint8_t>(outlineWidth * 255)};
    // A shadow's letter colour stays 0, so the shader draws only the outline colour, over the face
    // and the outline's width together.
    if (areShadows)
        look.outline = PackColor(style.shadow);
    else if (style.outlineWidth > 0)
        look.outline = PackColor(style.outline);

    for (const TextLayout::Letter& letter :
         std::span(text.letters).first(std::min(most, text.letters.size()))) {
        const Font::Glyph& glyph = font.Picture(letter.letter);
        // Letters without a picture, such as spaces, add nothing.
        if (!glyph.page) continue;
        const glm::vec2 pen = at + letter.pen;
        const Rect area{pen + glm::vec2(glyph.left, glyph.bottom) * letter.size,
                        pen + glm::vec2(glyph.right, glyph.top) * letter.size};
        std::optional<uint32_t> lower;
        if (!areShadows) {
            look.color = PackColor(letter.color);
            // A letter with its own colour keeps it from top to bottom.
            if (style.lowerColor && !letter.hasOwnColor) lower = PackColor(*style.lowerColor);
        }
        AddQuad(glyph.page, area, {{glyph.u0, glyph.v0}, {glyph.u1, glyph.v1}}, look, lower);
    }
}

void DrawList::Upload() {
    const bool isNew = !layout.IsMade();
    if (isNew) {
        layout.Make();
        buffer.Make();
    }
    glBindVertexArray(layout.Get());
    glBindBuffer(GL_ARRAY_BUFFER, buffer.Get());
    glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(quads.size() * sizeof(Quad)), quads.data(), GL_DYNAMIC_DRAW);
    isOnGpu = true;
    // The vertex array remembers the attributes together with the buffer, and glBufferData
    // replaces only the content. So they are described once.
    if (!isNew) return;
    const auto at = [](size_t offset) { return reinterpret_cast<const void*>(offset); };
    for (GLuint place = 0; place < 5; ++place) glEnableVertexAttribArray(place);
    glVertexAttribPointer(0, 2, GL_FLOAT, GL_FALSE, sizeof(Vertex), at(offsetof(Vertex, position)));
    glVertexAttribPointer(1, 2, GL_FLOAT, GL_FALSE, sizeof(Vertex), at(offsetof(Vertex, onTexture)));
    glVertexAttribPointer(2, 4, GL_UNSIGNED_BYTE, GL_TRUE, sizeof(Vertex), at(offsetof(Vertex, color)));
    glVertexAttribPointer(3, 4, GL_UNSIGNED_BYTE, GL_TRUE, sizeof(Vertex), at(offsetof(Vertex, outline)));
    glVertexAttribIPointer(4, 2, GL_UNSIGNED_BYTE, sizeof(Vertex), at(offsetof(Vertex, slot)));
}

void DrawList::Draw(int width, int height) {
    if (quads.empty() || !GpuContext::IsThere()) return;
    const GLuint program = Program().Get();
    if (!isOnGpu || !layout.IsMade()) Upload();

    glViewport(0, 0, width, height);
    glDisable(GL_DEPTH_TEST);
    glDisable(GL_CULL_FACE);
    glEnable(GL_BLEND);
    // The source is added as it is, as its colours are already multiplied by their opacity.
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    glUseProgram(program);
    glUniform2f(glGetUniformLocation(program, "size"), float(width), float(height));
    glBindVertexArray(layout.Get());
    BindQuadTriangles(Quads());

    for (size_t i = 0; i < steps.size(); ++i) {
        const Step& step = steps[i];
        const int end = i + 1 < steps.size() ? steps[i + 1].first : Quads();
        // A step stays empty when a clip was popped and nothing followed.
        if (step.first == end) continue;
        for (size_t slot = 0; slot < step.textures.size(); ++slot) {
            Texture* texture = step.textures[slot].get();
            if (!texture && slot == kTextures - 1) break;  // no letters: any texture may stay bound
            glActiveTexture(GLenum(GL_TEXTURE0 + slot));
            glBindTexture(GL_TEXTURE_2D, (texture ? texture : Texture::White().get())->GlTexture());
        }
        if (step.hasClip) {
            // Both ends are rounded, not the size, so that clips which touch neither overlap nor
            // leave a gap: 0.4 to 10.6 covers pixels 0 to 11, and the next begins at 11.
            const glm::ivec2 from(glm::round(step.clip.from));
            const glm::ivec2 size = glm::ivec2(glm::round(step.clip.to)) - from;
            glEnable(GL_SCISSOR_TEST);
            glScissor(from.x, from.y, size.x, size.y);
        }
        // Each quad takes six indices, so a step that begins at quad 3 starts at index 18.
        DrawCalls::Triangles(size_t(end - step.first) * 6, size_t(step.first) * 6);
        if (step.hasClip) glDisable(GL_SCISSOR_TEST);
    }
    glActiveTexture(GL_TEXTURE0);
}

}  // namespace engine
