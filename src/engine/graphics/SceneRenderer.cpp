/*
 * Collects what one picture shows between Begin and Finish, then draws it in as few draw calls as
 * the blending permits. Add and AddQuads only record things, and Add drops those out of view.
 * Finish sorts the records, gathers them into batches, uploads copies and corners in batch order
 * and draws batch by batch. A batch is therefore one unbroken range of copies, or of sortedCorners
 * for quads, which have no mesh. Meshes and materials are held by pointer until then, while quad
 * corners are copied.
 */
#include "engine/graphics/SceneRenderer.h"

#include <epoxy/gl.h>

#include <algorithm>
#include <cmath>
#include <glm/gtc/type_ptr.hpp>

#include "engine/graphics/DrawCalls.h"
#include "engine/graphics/ShaderTexts.h"

namespace engine {

namespace {

// A material without a shader counts as one with Shader::Standard(), which is solid, so sorting,
// batching and drawing agree about it.
Shader& ShaderOf(const Material& material) {
    return material.Shader ? *material.Shader : *Shader::Standard();
}

bool IsSolid(const Material& material) { return ShaderOf(material).settings.blend == Blend::Solid; }

/// Whether the picture is the same whichever of the two is drawn first.
bool CanReorder(const Material& a, const Material& b) {
    // Solid things may swap because the depth test keeps the nearest one whichever comes first.
    // Alpha blending gives another colour in another order, so such things never swap.
    const auto& settings = ShaderOf(a).settings;
    const auto& others = ShaderOf(b).settings;
    if (a.Order != b.Order || settings.blend != others.blend) return false;
    // The sum of added light doesn't depend on the order.
    return settings.blend == Blend::Solid ||
           (settings.blend == Blend::Glow && !settings.hidesWhatLiesBehind && !others.hidesWhatLiesBehind);
}

/// Draws an outline: the same model once more, a little wider and further away, so that only its rim shows.
/// This way one line runs around a ship of many parts.
const char* const kOutlineVertexText = R"(
layout(location = 0) in vec3 position;
layout(location = 5) in vec4 outward;
layout(location = 6) in mat4 toWorld;
uniform mat4 worldToCamera;
uniform mat4 toScreen;
uniform float width;
const float kBehind = 4.0;
void main() {
    mat4 toCamera = worldToCamera * toWorld;
    vec4 place = toCamera * vec4(position, 1.0);
    vec2 side = (NormalsOf(mat3(toCamera)) * outward.xyz).xy;
    place.xy += side * (width / max(length(side), 0.0001));
    place.xyz *= 1.0 + kBehind / max(place.z, 0.1);
    gl_Position = toScreen * place;
}
)";
// The colour is multiplied by alpha here because Finish blends with GL_ONE for the source;
// otherwise a faint outline would still add its full ink.
const char* const kOutlineText = R"(
uniform float alpha;
out vec4 result;
void main() { result = vec4(0.0019, 0.0015, 0.0199, 1.0) * alpha; }  // ink
)";

}  // namespace

glm::vec3 ToLinear(const glm::vec4& color) { return glm::vec3(color * color); }

void SceneRenderer::Begin(const SceneView& newView, const Surroundings& around,
                          std::span<const SceneLight> lights) {
    view = newView;
    things.clear();
    quadCorners.clear();
    // Clears the lights of the last picture: the loop below writes only as many entries as there
    // are lights.
    scene = {};
    // This leads from the world straight to the screen, whereas view.toScreen starts in the
    // camera's space. Spare fourth components below carry single numbers: the time in eye, the fog
    // mode in fogColor, the range in lightColor.
    scene.toScreen = view.toScreen * view.toCamera;
    scene.eye = glm::vec4(view.eye, view.seconds);
    scene.ambientSky = glm::vec4(ToLinear(around.ambientSky) * around.ambientIntensity, 0);
    scene.ambientEquator = glm::vec4(ToLinear(around.ambientEquator) * around.ambientIntensity, 0);
    scene.ambientGround = glm::vec4(ToLinear(around.ambientGround) * around.ambientIntensity, 0);
    scene.fogColor = glm::vec4(ToLinear(around.fogColor), float(around.fogMode));
    scene.fogRange = {around.fogStart, around.fogEnd, around.fogDensity, 0};
    lightLayers.fill(0);
    // Lights after the first kMostLights are ignored, so the caller has to put the important ones
    // first.
    for (size_t i = 0; i < std::min(lights.size(), kMostLights); ++i) {
        const SceneLight& light = lights[i];
        scene.lightPlace[i] = glm::vec4(light.place, light.isPoint ? 1 : 0);
        scene.lightColor[i] = glm::vec4(ToLinear(light.color) * light.intensity, light.range);
        lightLayers[i] = light.layers;
    }
}

bool SceneRenderer::IsInView(const Mesh& mesh, const glm::mat4& toWorld) const {
    // Outside when all corners lie beyond the same side of the picture.
    const glm::mat4 toScreen = scene.toScreen * toWorld;
    // One bit for each of the six sides, two per axis. A bit survives only while each corner so
    // far lies beyond that side.
    int beyond = 0x3f;
    for (int corner = 0; corner < 8 && beyond != 0; ++corner) {
        const Bounds& bounds = mesh.bounds;
        const glm::vec4 point = toScreen * glm::vec4(corner & 1 ? bounds.high.x : bounds.low.x,
                                                     corner & 2 ? bounds.high.y : bounds.low.y,
                                                     corner & 4 ? bounds.high.z : bounds.low.z, 1);
        int sides = 0;
        for (int axis = 0; axis < 3; ++axis)
            sides |= (point[axis] < -point.w) << (axis * 2) | (point[axis] > point.w) << (axis * 2 + 1);
        // With w = 2, a corner at x = 3 sets bit 1 and one at x = -3 sets bit 0. Eight corners at
        // x = 3 leave bit 1 standing, so the mesh is skipped. Corners on both sides give 2 & 1 =
        // 0, and the mesh is drawn because it may cross the picture. A box outside near a corner
        // of the picture can be kept too, which costs time but loses nothing.
        beyond &= sides;
    }
    return beyond == 0;
}

void SceneRenderer::Add(Mesh& mesh, const Material& material, const glm::mat4& toWorld, int layer) {
    if (!IsInView(mesh, toWorld)) return;
    Thing thing{&mesh, &material, toWorld, glm::vec4(0), 0, 0, 0, 0, things.size()};
    // Picks the layer's bit from the light's mask: a mask of binary 101 lights layers 0 and 2, but
    // not 1. The layer has to be from 0 to 31 for this shift.
    for (int i = 0; i < int(kMostLights); ++i)
        thing.lightsOn[i] = lightLayers[size_t(i)] >> layer & 1 ? 1.0f : 0.0f;
    thing.distance = (view.toCamera * toWorld * glm::vec4(mesh.bounds.Center(), 1)).z;
    // A NaN position can pass IsInView, since comparisons with NaN are false, and has to be
    // stopped here before it reaches the sorting.
    if (std::isfinite(thing.distance)) things.push_back(thing);
}

void SceneRenderer::AddQuads(std::span<const Mesh::Vertex> corners, const Material& material) {
    if (corners.empty()) return;
    // One distance stands for the whole call, halfway between its first and last corner. Quads of
    // one call are not sorted among themselves, so pass them separately where their depth order
    // matters.
    const glm::vec3 middle = (corners.front().position + corners.back().position) * 0.5f;
    const float distance = (view.toCamera * glm::vec4(middle, 1)).z;
    if (!std::isfinite(distance)) return;  // NaN would break the sorting
    things.push_back({nullptr, &material, glm::mat4(1), glm::vec4(1), distance, quadCorners.size(),
                      corners.size(), 0, things.size()});
    quadCorners.insert(quadCorners.end(), corners.begin(), corners.end());
}

/// Solid things first, near ones before those they hide; then the others, far ones first.
void SceneRenderer::SortThings() {
    // Solid things at distances 3 and 8 are drawn as 3, 8, transparent ones as 8, 3. A lower Order
    // goes before any distance. The final comparison by place keeps equal things in the order they
    // were added, which std::sort doesn't promise and without which they could flicker between
    // pictures.
    std::sort(things.begin(), things.end(), [](const Thing& a, const Thing& b) {
        const bool isSolid = IsSolid(*a.material);
        if (isSolid != IsSolid(*b.material)) return isSolid;
        if (a.material->Order != b.material->Order) return a.material->Order < b.material->Order;
        if (a.distance != b.distance) return isSolid ? a.distance < b.distance : a.distance > b.distance;
        return a.place < b.place;
    });
}

/// Each thing joins the last batch with its mesh and material, unless it has to be drawn after a later batch.
void SceneRenderer::MakeBatches() {
    batches.clear();
    size_t place = 0;
    for (Thing& thing : things) {
        thing.place = place++;
        // An index one past the end means that no batch has been found yet, and it is also the
        // index of the batch that is then added.
        thing.batch = batches.size();
        // Searches backwards, and passes a batch only if the thing may be drawn before it. Solid
        // things A, B, A make two batches, since the second A may pass B. With alpha blending it
        // has to stop at B, which makes three.
        for (size_t i = batches.size(); i-- > 0;) {
            if (batches[i].mesh == thing.mesh && batches[i].material == thing.material) {
                thing.batch = i;
                break;
            }
            if (!CanReorder(*batches[i].material, *thing.material)) break;
        }
        if (thing.batch == batches.size()) batches.push_back({thing.mesh, thing.material, 0, 0});
    }
    // Brings the things of a batch next to each other, so that first and count can describe them.
    // The new place keeps the sorted order inside a batch.
    std::sort(things.begin(), things.end(), [](const Thing& a, const Thing& b) {
        return a.batch != b.batch ? a.batch < b.batch : a.place < b.place;
    });

    copies.clear();
    sortedCorners.clear();
    for (const Thing& thing : things) {
        Batch& batch = batches[thing.batch];
        // A count of 0 marks the first thing of the batch, whose data is about to go to the end of
        // its list.
        if (batch.count == 0) batch.first = thing.mesh ? copies.size() : sortedCorners.size();
        batch.count += thing.mesh ? 1 : thing.corners;
        const auto corners = quadCorners.begin() + static_cast<ptrdiff_t>(thing.firstCorner);
        if (thing.mesh)
            copies.push_back({thing.toWorld, thing.lightsOn});
        else
            sortedCorners.insert(sortedCorners.end(), corners,
                                 corners + static_cast<ptrdiff_t>(thing.corners));
    }
}

void SceneRenderer::UploadScene() {
    glBindBuffer(GL_UNIFORM_BUFFER, sceneBuffer.IsMade() ? sceneBuffer.Get() : sceneBuffer.Make());
    glBufferData(GL_UNIFORM_BUFFER, sizeof scene, &scene, GL_STREAM_DRAW);
    // Shader::Build ties the block "Scene" to the same binding point 0.
    glBindBufferBase(GL_UNIFORM_BUFFER, 0, sceneBuffer.Get());
}

void SceneRenderer::UploadThings() {
    glBindBuffer(GL_ARRAY_BUFFER, copyBuffer.IsMade() ? copyBuffer.Get() : copyBuffer.Make());
    glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(copies.size() * sizeof(Copy)), copies.data(), GL_STREAM_DRAW);
    if (sortedCorners.empty()) return;
    const bool isNew = !quadLayout.IsMade();
    glBindVertexArray(isNew ? quadLayout.Make() : quadLayout.Get());
    glBindBuffer(GL_ARRAY_BUFFER, isNew ? quadBuffer.Make() : quadBuffer.Get());
    glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(sortedCorners.size() * sizeof(Mesh::Vertex)),
                 sortedCorners.data(), GL_STREAM_DRAW);
    // The vertex array remembers its attributes together with the buffer bound when they were set.
    // So quadBuffer is bound first, and once is enough although its contents change with each
    // picture.
    if (isNew) Mesh::DescribeVertices();
    BindQuadTriangles(static_cast<int>(sortedCorners.size() / 4));
}

// The order matters: batches rely on sorted things, the uploads on the lists that MakeBatches
// fills, and the draw calls on the uploaded buffers.
void SceneRenderer::Finish(const ScenePicture::Place& place) {
    if (!GpuContext::IsThere() || place.width < 1 || place.height < 1) return;
    SortThings();
    MakeBatches();

    pictures.Begin(place.width, place.height,
                   glm::vec4(ToLinear(view.clearColor) * view.clearColor.a, view.clearColor.a));
    UploadScene();
    UploadThings();
    glEnable(GL_DEPTH_TEST);
    glDepthFunc(GL_LEQUAL);
    glDisable(GL_CULL_FACE);
    glEnable(GL_BLEND);
    // Expects colours already multiplied by alpha, like the clear colour above: the result is
    // source + target * (1 - alpha). Alpha 1 replaces the target, and a colour with alpha 0 is
    // purely added.
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    glActiveTexture(GL_TEXTURE0);
    if (!repeating.IsMade()) {
        // Wrapping isn't set because a new sampler repeats by default. While bound, it overrules
        // the texture's own parameters, so it is unbound after drawing.
        glSamplerParameteri(repeating.Make(), GL_TEXTURE_MIN_FILTER, GL_LINEAR_MIPMAP_LINEAR);
        glSamplerParameteri(repeating.Get(), GL_TEXTURE_MAG_FILTER, GL_LINEAR);
    }
    glBindSampler(0, repeating.Get());
    // The binary search needs the solid batches in front. SortThings puts solid things first, and
    // MakeBatches adds batches in that order.
    const auto seeThrough = std::partition_point(batches.begin(), batches.end(),
                                                 [](const Batch& batch) { return IsSolid(*batch.material); });
    for (auto batch = batches.begin(); batch != seeThrough; ++batch) Draw(*batch);
    // Outlines wait until the solid batches have filled the depth buffer, so that parts from other
    // batches also hide the lines that fall behind them.
    for (auto batch = batches.begin(); batch != seeThrough; ++batch) DrawOutline(*batch);
    for (auto batch = seeThrough; batch != batches.end(); ++batch) {
        Draw(*batch);
        // A transparent ship that writes depth hides all of its outline but the rim, like a solid one.
        if (ShaderOf(*batch->material).settings.hidesWhatLiesBehind) DrawOutline(*batch);
    }
    // The last Draw may have turned depth writing off, and this mask also stops a depth buffer
    // from being cleared.
    glDepthMask(GL_TRUE);
    glBindSampler(0, 0);
    pictures.Finish(place);
}

// Looks up each paint name in the material first, then in the mesh, and falls back to a default
// Paint. A mesh without names, or quads, still get one entry, so no paint of an earlier batch
// remains in the program. There must be at most Mesh::kMostPaints names, the size of the arrays.
void SceneRenderer::SetPaints(const Shader& shader, const Batch& batch) const {
    static const Paint plain;
    std::array<glm::vec4, Mesh::kMostPaints> colors, glows;
    const size_t count = batch.mesh ? std::max<size_t>(1, batch.mesh->paintNames.size()) : 1;
    for (size_t i = 0; i < count; ++i) {
        const Paint* paint = nullptr;
        if (batch.mesh && i < batch.mesh->paintNames.size()) {
            const std::string& name = batch.mesh->paintNames[i];
            if (batch.material->Paints) paint = batch.material->Paints->Find(name);
            if (!paint && batch.mesh->paints) paint = batch.mesh->paints->Find(name);
        }
        if (!paint) paint = &plain;
        colors[i] = glm::vec4(ToLinear(glm::vec4(paint->color, 1)), paint->shine);
        glows[i] = glm::vec4(ToLinear(glm::vec4(paint->glow, 1)), paint->polish);
    }
    glUniform4fv(shader.Place(kPaintColors), GLsizei(count), glm::value_ptr(colors[0]));
    glUniform4fv(shader.Place(kPaintGlows), GLsizei(count), glm::value_ptr(glows[0]));
}

void SceneRenderer::SetMaterial(Shader& shader, const Material& material) const {
    glUniform4f(shader.Place(kTextureArea), material.TextureScale.x, material.TextureScale.y,
                material.TextureOffset.x, material.TextureOffset.y);
    const glm::vec4 color(ToLinear(material.Color) * material.Brightness, material.Color.a);
    glUniform4fv(shader.Place(kMaterialColor), 1, glm::value_ptr(color));
    // Alpha serves as strength and isn't squared: a glow of 0.5 with alpha 0.8 gives 0.25 * 0.8 =
    // 0.2.
    const glm::vec4 glow(ToLinear(material.Glow) * material.Glow.a, 0);
    glUniform4fv(shader.Place(kMaterialGlow), 1, glm::value_ptr(glow));
    const glm::vec4 rim(ToLinear(material.Rim) * material.Rim.a, material.Shine);
    glUniform4fv(shader.Place(kMaterialRim), 1, glm::value_ptr(rim));
    // A program keeps its uniforms between draws, and materials can share it. Writing the fallback
    // too keeps one material's value from leaking into the next.
    for (const Shader::Value& value : shader.Values())
        glUniform1f(value.place, material.GetValue(value.id, value.fallback));

    glBindTexture(GL_TEXTURE_2D, (material.Texture ? material.Texture : Texture::White())->GlTexture());
}

// The shader pushes points away along the line of sight, which keeps their place on the screen in
// a perspective view. At z = 20 the factor is 1 + 4 / 20 = 1.2, so z becomes 24: 4 units behind
// the model, whose depth then hides all but the rim.
void SceneRenderer::DrawOutline(const Batch& batch) {
    if (batch.material->Outline <= 0 || !batch.mesh) return;
    static GpuProgram program;
    static const std::string vertexText = std::string(kNormalsText) + kOutlineVertexText;
    static const int alpha = ShaderValueId("_Alpha");
    if (!program.IsMade() && !BuildProgram(program, "Outline", vertexText.c_str(), kOutlineText)) return;
    const auto place = [](const char* name) { return glGetUniformLocation(program.Get(), name); };
    glUseProgram(program.Get());
    glDepthMask(GL_TRUE);
    glUniformMatrix4fv(place("toScreen"), 1, GL_FALSE, glm::value_ptr(view.toScreen));
    glUniformMatrix4fv(place("worldToCamera"), 1, GL_FALSE, glm::value_ptr(view.toCamera));
    glUniform1f(place("width"), batch.material->Outline);
    glUniform1f(place("alpha"), batch.material->GetValue(alpha, 1));
    DrawCopies(batch);
}

void SceneRenderer::DrawCopies(const Batch& batch) {
    batch.mesh->Bind();
    glBindBuffer(GL_ARRAY_BUFFER, copyBuffer.Get());
    for (GLuint place = kCopyToWorld; place <= kCopyLights; ++place) {
        // Starts reading at the batch's first copy. A Copy takes 80 bytes, so for first = 3 the
        // second matrix column begins at 3 * 80 + 16 = 256.
        const size_t offset = batch.first * sizeof(Copy) + (place - kCopyToWorld) * sizeof(glm::vec4);
        glEnableVertexAttribArray(place);
        glVertexAttribPointer(place, 4, GL_FLOAT, GL_FALSE, sizeof(Copy),
                              reinterpret_cast<const void*>(offset));
        // Moves on once per copy instead of once per vertex.
        glVertexAttribDivisor(place, 1);
    }
    DrawCalls::Copies(batch.mesh->triangles.size(), batch.count);
}

void SceneRenderer::Draw(const Batch& batch) {
    Shader& shader = ShaderOf(*batch.material);
    if (!shader.Use()) return;
    SetPaints(shader, batch);
    SetMaterial(shader, *batch.material);
    glDepthMask(shader.settings.hidesWhatLiesBehind);
    if (batch.mesh) return DrawCopies(batch);
    glBindVertexArray(quadLayout.Get());
    // Quads are in world space already, and all lights shine on them. These attributes are set each time,
    // since instanced drawing may change them.
    constexpr glm::mat4 kStay(1);
    for (GLuint column = 0; column < 4; ++column)
        glVertexAttrib4fv(kCopyToWorld + column, glm::value_ptr(kStay[glm::length_t(column)]));
    glVertexAttrib4f(kCopyLights, 1, 1, 1, 1);
    // Four corners make two triangles, thus six indices. A batch with first = 4 and count = 12
    // draws 18 indices from index 6 on. This holds only if AddQuads gets whole quads.
    DrawCalls::Triangles(batch.count / 4 * 6, batch.first / 4 * 6);
}

}  // namespace engine
