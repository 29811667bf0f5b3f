/*
 * Draws scenes into a shared buffer and turns them into finished pictures with glow.
 * ScenePictures::Begin finds the ScenePicture of that size, fits the samples and clears them;
 * after the caller has drawn, ScenePictures::Finish copies them into the smooth layer, spreads its
 * bright parts through ever smaller glow layers and back, and blends the result into its place.
 * The passes rely on OpenGL state left by one another, so their order matters.
 */
#include "engine/graphics/ScenePicture.h"

#include <epoxy/gl.h>

#include <algorithm>
#include <glm/common.hpp>
#include <glm/vec2.hpp>

#include "engine/graphics/DrawCalls.h"

namespace engine {

namespace {

// One triangle larger than the screen, with corners at (-1, -1), (3, -1) and (-1, 3), so that uv
// runs from 0 to 1 over the visible part.
const char* const kWholeScreenText = R"(
out vec2 uv;
void main() {
    vec2 corner = vec2(gl_VertexID == 1 ? 2.0 : 0.0, gl_VertexID == 2 ? 2.0 : 0.0);
    uv = corner;
    gl_Position = vec4(corner * 2.0 - 1.0, 0.0, 1.0);
}
)";

/// Halves a picture. The first time it keeps only what is brighter than white paint.
const char* const kShrinkText = R"(
uniform sampler2D source;
uniform vec2 texel;
uniform float threshold;
in vec2 uv;
out vec4 result;
void main() {
    vec3 sum = vec3(0.0);
    for (int i = 0; i < 4; ++i) {
        vec2 corner = vec2(i & 1, i >> 1) * 2.0 - 1.0;
        vec3 light = min(texture(source, uv + corner * texel).rgb, vec3(20.0));
        float brightest = max(max(light.r, light.g), light.b);
        sum += light * max(0.0, brightest - threshold) / max(brightest, 0.0001);
    }
    result = vec4(sum * 0.25, 1.0);
}
)";

// Blurs a small picture while enlarging it. The middle weighs 4, the four sides 2 each and the
// four corners 1 each, 16 together, so the brightness is kept.
const char* const kGrowText = R"(
uniform sampler2D source;
uniform vec2 texel;
in vec2 uv;
out vec4 result;
void main() {
    vec3 sum = texture(source, uv).rgb * 4.0;
    for (int i = 0; i < 4; ++i) {
        vec2 corner = vec2(i & 1, i >> 1) * 2.0 - 1.0;
        sum += texture(source, uv + corner * texel).rgb;
        sum += texture(source, uv + (i < 2 ? vec2(corner.x, 0.0) : vec2(0.0, corner.x)) * texel).rgb * 2.0;
    }
    result = vec4(sum / 16.0, 1.0);
}
)";

// Joins scene and glow and fits their light into what a screen shows. A brightness of 1 becomes
// 0.6 + 0.4 * (1 - exp(-1)), about 0.85, and larger ones approach 1. The result is multiplied by
// its cover, as the blending in ScenePicture::Finish expects.
const char* const kFinishText = R"(
uniform sampler2D scene;
uniform sampler2D glow;
uniform float topDown;
uniform vec2 texel;  // 0 where edges are smooth already
in vec2 uv;
out vec4 result;

float Brightness(vec2 at) {
    vec3 light = min(texture(scene, at).rgb, vec3(1.0));
    return sqrt(dot(light, vec3(0.3, 0.59, 0.11)));
}

/// Where bright and dark meet, mixes the colours along the edge, so that its steps disappear.
vec4 ReadScene(vec2 at) {
    vec4 found = texture(scene, at);
    if (texel.x == 0.0) return found;
    float a = Brightness(at - texel), b = Brightness(at + vec2(texel.x, -texel.y));
    float c = Brightness(at + vec2(-texel.x, texel.y)), d = Brightness(at + texel);
    float contrast = max(max(a, b), max(c, d)) - min(min(a, b), min(c, d));
    if (contrast < 0.08) return found;
    vec2 along = vec2((c + d) - (a + b), (a + c) - (b + d));
    along = clamp(along / max(min(abs(along.x), abs(along.y)), 0.02), -4.0, 4.0) * texel;
    return (texture(scene, at - along / 6.0) + texture(scene, at + along / 6.0)) * 0.5;
}

void main() {
    vec2 at = vec2(uv.x, mix(uv.y, 1.0 - uv.y, topDown));
    vec4 found = ReadScene(at);
    vec3 light = max(found.rgb, vec3(0.0)) + texture(glow, at).rgb * 0.3;

    // Where nothing solid lies behind it, light itself covers what the picture is put over.
    float brightest = max(max(light.r, light.g), light.b);
    float cover = clamp(max(found.a, brightest), 0.0, 1.0);
    light /= max(cover, 0.0001);

    // Up to here colours stay as they are; beyond, they grow more slowly and turn white.
    const float kFaithful = 0.6;
    brightest = max(max(light.r, light.g), light.b);
    if (brightest > kFaithful) {
        float shown = kFaithful + (1.0 - kFaithful) * (1.0 - exp((kFaithful - brightest) / (1.0 - kFaithful)));
        light = mix(light * shown / brightest, vec3(shown), 0.8 * smoothstep(1.2, 8.0, brightest));
    }
    vec3 color = sqrt(light);
    // A trace of noise, since dark skies show the steps between colours.
    color += (fract(52.9829189 * fract(dot(gl_FragCoord.xy, vec2(0.06711056, 0.00583715)))) - 0.5) / 255.0;
    result = vec4(color * cover, cover);
}
)";

// A program for one pass, built at its first Use. Set writes to the program in use, so Use must
// come before it.
struct PassProgram {
    GpuProgram program;
    const char* text;

    GLuint Use() {
        if (!program.IsMade()) BuildProgram(program, "ScenePicture", kWholeScreenText, text);
        glUseProgram(program.Get());
        return program.Get();
    }
    void Set(const char* name, float x, float y) {
        glUniform2f(glGetUniformLocation(program.Get(), name), x, y);
    }
    void Set(const char* name, float x) { glUniform1f(glGetUniformLocation(program.Get(), name), x); }
};

void DrawWholeScreen() {
    // The corners come from gl_VertexID alone, but OpenGL's core profile still wants a vertex
    // array bound, so an empty one is kept.
    static GpuVertexArray nothing;
    glBindVertexArray(nothing.IsMade() ? nothing.Get() : nothing.Make());
    DrawCalls::WholeScreen();
}

}  // namespace

void ScenePicture::Layer::Make(int newWidth, int newHeight) {
    // Halving can reach 0 for small pictures, and a texture needs at least one pixel to be drawn
    // into.
    width = std::max(1, newWidth);
    height = std::max(1, newHeight);
    glBindTexture(GL_TEXTURE_2D, texture.Make());
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA16F, width, height, 0, GL_RGBA, GL_HALF_FLOAT, nullptr);
    // The default filter wants mipmaps, which this texture doesn't have; it would be incomplete.
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
    glBindFramebuffer(GL_FRAMEBUFFER, target.Make());
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, texture.Get(), 0);
}

void SceneSamples::Fit(int newWidth, int newHeight) {
    if (target.IsMade() && newWidth == width && newHeight == height) return;
    width = newWidth;
    height = newHeight;
    // Without multisampling in software, ScenePicture::Finish smooths the edges in its shader
    // instead. Colour and depth need the same number of samples to form a complete framebuffer.
    const int samples = GpuContext::IsSoftware() ? 0 : 4;
    glBindFramebuffer(GL_FRAMEBUFFER, target.Make());
    glBindRenderbuffer(GL_RENDERBUFFER, color.Make());
    glRenderbufferStorageMultisample(GL_RENDERBUFFER, samples, GL_RGBA16F, width, height);
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_RENDERBUFFER, color.Get());
    glBindRenderbuffer(GL_RENDERBUFFER, depth.Make());
    glRenderbufferStorageMultisample(GL_RENDERBUFFER, samples, GL_DEPTH_COMPONENT24, width, height);
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_RENDERBUFFER, depth.Get());
}

void ScenePicture::Make() {
    smooth.Make(width, height);
    // A picture of 1280 x 720 gets glow layers of 640 x 360, 320 x 180 and so on.
    for (int step = 0; step < kGlowSteps; ++step)
        glow[size_t(step)].Make(width >> (step + 1), height >> (step + 1));
}

void ScenePicture::DrawBloom() {
    static PassProgram shrink{{}, kShrinkText}, grow{{}, kGrowText};
    // The layers still hold the last glow, so the way down must overwrite them, not blend.
    glDisable(GL_BLEND);
    shrink.Use();
    const Layer* source = &smooth;
    for (Layer& layer : glow) {
        glBindFramebuffer(GL_FRAMEBUFFER, layer.target.Get());
        glViewport(0, 0, layer.width, layer.height);
        glBindTexture(GL_TEXTURE_2D, source->texture.Get());
        // At half the size, the middle of a target pixel lies where four source pixels meet, and
        // half a pixel to each side hits their centres.
        shrink.Set("texel", 0.5f / float(source->width), 0.5f / float(source->height));
        // Light with a brightest part of 3 keeps (3 - 1) / 3 of itself. Later layers hold only
        // such light, so they take it as it is.
        shrink.Set("threshold", source == &smooth ? 1.0f : 0.0f);
        DrawWholeScreen();
        source = &layer;
    }
    glEnable(GL_BLEND);
    glBlendFunc(GL_ONE, GL_ONE);
    grow.Use();
    // Goes from the smallest up, so that each layer already holds the sum of the smaller ones when
    // it is added to the next, and glow[0] ends with them all.
    for (size_t step = kGlowSteps - 1; step > 0; --step) {
        const Layer& small = glow[step];
        const Layer& large = glow[step - 1];
        glBindFramebuffer(GL_FRAMEBUFFER, large.target.Get());
        glViewport(0, 0, large.width, large.height);
        glBindTexture(GL_TEXTURE_2D, small.texture.Get());
        grow.Set("texel", 1 / float(small.width), 1 / float(small.height));
        DrawWholeScreen();
    }
}

void ScenePicture::Finish(const SceneSamples& samples, const Place& place) {
    if (!smooth.target.IsMade()) Make();
    glBindFramebuffer(GL_READ_FRAMEBUFFER, samples.Target());
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, smooth.target.Get());
    // This also merges each pixel's samples into one. The buffer may be larger than this picture,
    // which lies in its lower left corner.
    glBlitFramebuffer(0, 0, width, height, 0, 0, width, height, GL_COLOR_BUFFER_BIT, GL_NEAREST);
    glDisable(GL_DEPTH_TEST);
    DrawBloom();

    static PassProgram finish{{}, kFinishText};
    finish.Use();
    finish.Set("topDown", place.topDown ? 1.0f : 0.0f);
    const float step = GpuContext::IsSoftware() ? 1.0f : 0.0f;
    finish.Set("texel", step / float(width), step / float(height));
    // The other samplers are left at unit 0, so that unit must be active again before the next
    // DrawBloom.
    glUniform1i(glGetUniformLocation(finish.program.Get(), "glow"), 1);
    glActiveTexture(GL_TEXTURE1);
    glBindTexture(GL_TEXTURE_2D, glow[0].texture.Get());
    glActiveTexture(GL_TEXTURE0);
    glBindTexture(GL_TEXTURE_2D, smooth.texture.Get());
    glBindFramebuffer(GL_FRAMEBUFFER, place.frameBuffer);
    glViewport(0, 0, place.width, place.height);
    if (place.topDown) {  // a texture's last picture would show through a transparent one
        glClearColor(0, 0, 0, 0);
        glClear(GL_COLOR_BUFFER_BIT);
    }
    // Blending is still on from DrawBloom; only its function changes here.
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    DrawWholeScreen();
}

ScenePicture& ScenePictures::Find(int width, int height) {
    const auto found = std::find_if(pictures.begin(), pictures.end(), [&](const auto& picture) {
        return picture->Width() == width && picture->Height() == height;
    });
    if (found != pictures.end()) return **found;
    return *pictures.emplace_back(std::make_unique<ScenePicture>(width, height));
}

/// Drops pictures in sizes that aren't used any more, soon: while a window is dragged larger, each frame has
/// its own size.
void ScenePictures::ForgetUnused() {
    constexpr uint64_t kKeptFor = 8;  // scenes drawn since: a few frames
    // A picture last used at 10 goes when uses reaches 19.
    std::erase_if(pictures, [&](const auto& picture) { return picture->lastUse + kKeptFor < uses; });
}

void ScenePictures::Begin(int width, int height, const glm::vec4& clearColor) {
    // Marked as used before ForgetUnused runs, so that the picture about to be drawn isn't
    // dropped.
    Find(width, height).lastUse = ++uses;
    ForgetUnused();
    // One buffer serves all sizes, so that scenes of different sizes don't remake it in turn: 800
    // x 600 and 600 x 900 share 800 x 900.
    glm::ivec2 largest(0);
    for (const auto& picture : pictures)
        largest = glm::max(largest, glm::ivec2(picture->Width(), picture->Height()));
    samples.Fit(largest.x, largest.y);

    glBindFramebuffer(GL_FRAMEBUFFER, samples.Target());
    glViewport(0, 0, width, height);
    // glClear leaves the depth as it is while writing to it is off.
    glDepthMask(GL_TRUE);
    glClearColor(clearColor.r, clearColor.g, clearColor.b, clearColor.a);
    glClear(GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT);
}

// The place must have the size given to Begin, since the size alone tells which picture is meant.
void ScenePictures::Finish(const ScenePicture::Place& place) {
    Find(place.width, place.height).Finish(samples, place);
}

}  // namespace engine
