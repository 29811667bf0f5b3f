#include "engine/graphics/SceneRenderer.h"

#include <epoxy/gl.h>

#include <algorithm>
#include <glm/gtc/matrix_inverse.hpp>
#include <glm/gtc/type_ptr.hpp>

#include "engine/graphics/ShaderTexts.h"

namespace engine {

namespace {

Shader& ShaderOf(const Material& material) {
    return material.Shader ? *material.Shader : *Shader::Standard();
}

bool IsSolid(const Material& material) { return ShaderOf(material).settings.blend == Blend::Solid; }

/// The same model once more, a little wider and behind itself: only its rim is left to be seen. So one line
/// runs around a ship of many parts.
const char* const kOutlineVertexText = R"(
layout(location = 0) in vec3 position;
layout(location = 5) in vec4 outward;
uniform mat4 toCamera;
uniform mat3 normalsToCamera;
uniform mat4 toScreen;
uniform float width;
const float kBehind = 4.0;
void main() {
    vec4 place = toCamera * vec4(position, 1.0);
    vec2 side = (normalsToCamera * outward.xyz).xy;
    place.xy += side * (width / max(length(side), 0.0001));
    place.xyz *= 1.0 + kBehind / max(place.z, 0.1);
    gl_Position = toScreen * place;
}
)";
const char* const kOutlineText = R"(
out vec4 result;
void main() { result = vec4(0.0019, 0.0015, 0.0199, 1.0); }  // ink
)";

}  // namespace

glm::vec3 ToLight(const glm::vec4& color) { return glm::vec3(color * color); }

void SceneRenderer::Begin(const SceneView& newView, const Surroundings& around,
                          std::span<const SceneLight> lights) {
    view = newView;
    things.clear();
    quadCorners.clear();
    scene = {};
    scene.toScreen = view.toScreen * view.toCamera;
    scene.eye = glm::vec4(view.eye, view.seconds);
    scene.ambientSky = glm::vec4(ToLight(around.ambientSky) * around.ambientIntensity, 0);
    scene.ambientEquator = glm::vec4(ToLight(around.ambientEquator) * around.ambientIntensity, 0);
    scene.ambientGround = glm::vec4(ToLight(around.ambientGround) * around.ambientIntensity, 0);
    scene.fogColor = glm::vec4(ToLight(around.fogColor), float(around.fogMode));
    scene.fogRange = {around.fogStart, around.fogEnd, around.fogDensity, 0};
    lightLayers.fill(0);
    for (size_t i = 0; i < std::min(lights.size(), kMostLights); ++i) {
        const SceneLight& light = lights[i];
        scene.lightPlace[i] = glm::vec4(light.place, light.isPoint ? 1 : 0);
        scene.lightColor[i] = glm::vec4(ToLight(light.color) * light.intensity, light.range);
        lightLayers[i] = light.layers;
    }
}

bool SceneRenderer::IsInView(const Mesh& mesh, const glm::mat4& toWorld) const {
    // Outside when all corners lie beyond the same side of the picture.
    const glm::mat4 toScreen = scene.toScreen * toWorld;
    int beyond = 0x3f;
    for (int corner = 0; corner < 8 && beyond != 0; ++corner) {
        const Bounds& bounds = mesh.bounds;
        const glm::vec4 point = toScreen * glm::vec4(corner & 1 ? bounds.high.x : bounds.low.x,
                                                     corner & 2 ? bounds.high.y : bounds.low.y,
                                                     corner & 4 ? bounds.high.z : bounds.low.z, 1);
        int sides = 0;
        for (int axis = 0; axis < 3; ++axis)
            sides |= (point[axis] < -point.w) << (axis * 2) | (point[axis] > point.w) << (axis * 2 + 1);
        beyond &= sides;
    }
    return beyond == 0;
}

void SceneRenderer::Add(Mesh& mesh, const Material& material, const glm::mat4& toWorld, int layer) {
    if (!IsInView(mesh, toWorld)) return;
    Thing thing{&mesh, &material, toWorld, glm::vec4(0), 0, 0, 0};
    for (int i = 0; i < int(kMostLights); ++i)
        thing.lightsOn[i] = lightLayers[size_t(i)] >> layer & 1 ? 1.0f : 0.0f;
    thing.distance = (view.toCamera * toWorld * glm::vec4(mesh.bounds.Center(), 1)).z;
    things.push_back(thing);
}

void SceneRenderer::AddQuads(std::span<const Mesh::Vertex> corners, const Material& material) {
    if (corners.empty()) return;
    const int first = static_cast<int>(quadCorners.size() / 4);
    const glm::vec3 middle = (corners.front().position + corners.back().position) * 0.5f;
    quadCorners.insert(quadCorners.end(), corners.begin(), corners.end());
    things.push_back({nullptr, &material, glm::mat4(1), glm::vec4(1),
                      (view.toCamera * glm::vec4(middle, 1)).z, first, static_cast<int>(corners.size() / 4)});
}

void SceneRenderer::UploadScene() {
    glBindBuffer(GL_UNIFORM_BUFFER, sceneBuffer.IsMade() ? sceneBuffer.Get() : sceneBuffer.Make());
    glBufferData(GL_UNIFORM_BUFFER, sizeof scene, &scene, GL_STREAM_DRAW);
    glBindBufferBase(GL_UNIFORM_BUFFER, 0, sceneBuffer.Get());
    if (quadCorners.empty()) return;
    const bool isNew = !quadLayout.IsMade();
    glBindVertexArray(isNew ? quadLayout.Make() : quadLayout.Get());
    glBindBuffer(GL_ARRAY_BUFFER, isNew ? quadBuffer.Make() : quadBuffer.Get());
    glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(quadCorners.size() * sizeof(Mesh::Vertex)), quadCorners.data(),
                 GL_STREAM_DRAW);
    if (isNew) Mesh::DescribeVertices();
    BindQuadTriangles(static_cast<int>(quadCorners.size() / 4));
}

void SceneRenderer::Finish(const ScenePicture::Place& place) {
    if (!GpuMemory::IsThere() || place.width < 1 || place.height < 1) return;
    // Solid things first, near ones before those they hide; then the others, far ones first.
    std::stable_sort(things.begin(), things.end(), [](const Thing& a, const Thing& b) {
        const bool isSolid = IsSolid(*a.material);
        if (isSolid != IsSolid(*b.material)) return isSolid;
        if (a.material->Order != b.material->Order) return a.material->Order < b.material->Order;
        return isSolid ? a.distance < b.distance : a.distance > b.distance;
    });

    ScenePicture& picture = pictures.Get(place.width, place.height);
    picture.Begin(glm::vec4(ToLight(view.clearColor) * view.clearColor.a, view.clearColor.a));
    UploadScene();
    glEnable(GL_DEPTH_TEST);
    glDepthFunc(GL_LEQUAL);
    glDisable(GL_CULL_FACE);
    glEnable(GL_BLEND);
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    glActiveTexture(GL_TEXTURE0);
    if (!repeating.IsMade()) {
        glSamplerParameteri(repeating.Make(), GL_TEXTURE_MIN_FILTER, GL_LINEAR_MIPMAP_LINEAR);
        glSamplerParameteri(repeating.Get(), GL_TEXTURE_MAG_FILTER, GL_LINEAR);
    }
    glBindSampler(0, repeating.Get());
    const auto seeThrough = std::partition_point(things.begin(), things.end(),
                                                 [](const Thing& thing) { return IsSolid(*thing.material); });
    for (auto thing = things.begin(); thing != seeThrough; ++thing) Draw(*thing);
    DrawOutlines({things.begin(), seeThrough});
    for (auto thing = seeThrough; thing != things.end(); ++thing) Draw(*thing);
    glDepthMask(GL_TRUE);
    glBindSampler(0, 0);
    picture.Finish(place);
}

void SceneRenderer::SetPaints(const Shader& shader, const Thing& thing) const {
    static const Paint plain;
    std::array<glm::vec4, Mesh::kMostPaints> colors, glows;
    const size_t count = thing.mesh ? std::max<size_t>(1, thing.mesh->paintNames.size()) : 1;
    for (size_t i = 0; i < count; ++i) {
        const Paint* paint = nullptr;
        if (thing.mesh && i < thing.mesh->paintNames.size()) {
            const std::string& name = thing.mesh->paintNames[i];
            if (thing.material->Paints) paint = thing.material->Paints->Find(name);
            if (!paint && thing.mesh->paints) paint = thing.mesh->paints->Find(name);
        }
        if (!paint) paint = &plain;
        colors[i] = glm::vec4(ToLight(glm::vec4(paint->color, 1)), paint->shine);
        glows[i] = glm::vec4(ToLight(glm::vec4(paint->glow, 1)), paint->polish);
    }
    glUniform4fv(shader.Place(kPaintColors), GLsizei(count), glm::value_ptr(colors[0]));
    glUniform4fv(shader.Place(kPaintGlows), GLsizei(count), glm::value_ptr(glows[0]));
}

void SceneRenderer::SetMaterial(Shader& shader, const Material& material) const {
    glUniform4f(shader.Place(kTextureArea), material.TextureScale.x, material.TextureScale.y,
                material.TextureOffset.x, material.TextureOffset.y);
    const glm::vec4 color(ToLight(material.Color) * material.Brightness, material.Color.a);
    glUniform4fv(shader.Place(kMaterialColor), 1, glm::value_ptr(color));
    const glm::vec4 glow(ToLight(material.Glow) * material.Glow.a, 0);
    glUniform4fv(shader.Place(kMaterialGlow), 1, glm::value_ptr(glow));
    const glm::vec4 rim(ToLight(material.Rim) * material.Rim.a, material.Shine);
    glUniform4fv(shader.Place(kMaterialRim), 1, glm::value_ptr(rim));
    for (const Shader::Value& value : shader.Values())
        glUniform1f(value.place, material.GetValue(value.id, value.fallback));

    glBindTexture(GL_TEXTURE_2D, (material.Texture ? material.Texture : Texture::White())->OnGpu());
}

void SceneRenderer::DrawOutlines(std::span<const Thing> solid) {
    static GpuProgram program;
    bool isReady = false;
    const auto place = [](const char* name) { return glGetUniformLocation(program.Get(), name); };
    for (const Thing& thing : solid) {
        if (thing.material->Outline <= 0 || !thing.mesh) continue;
        if (!std::exchange(isReady, true)) {
            if (!program.IsMade() && !BuildProgram(program, "Outline", kOutlineVertexText, kOutlineText))
                return;
            glUseProgram(program.Get());
            glDepthMask(GL_TRUE);
            glUniformMatrix4fv(place("toScreen"), 1, GL_FALSE, glm::value_ptr(view.toScreen));
        }
        const glm::mat4 toCamera = view.toCamera * thing.toWorld;
        const glm::mat3 normals = glm::inverseTranspose(glm::mat3(toCamera));
        glUniformMatrix4fv(place("toCamera"), 1, GL_FALSE, glm::value_ptr(toCamera));
        glUniformMatrix3fv(place("normalsToCamera"), 1, GL_FALSE, glm::value_ptr(normals));
        glUniform1f(place("width"), thing.material->Outline);
        thing.mesh->Bind();
        glDrawElements(GL_TRIANGLES, GLsizei(thing.mesh->triangles.size()), GL_UNSIGNED_INT, nullptr);
    }
}

void SceneRenderer::Draw(const Thing& thing) {
    Shader& shader = ShaderOf(*thing.material);
    if (!shader.Use()) return;
    SetPaints(shader, thing);
    SetMaterial(shader, *thing.material);
    glUniformMatrix4fv(shader.Place(kToWorld), 1, GL_FALSE, glm::value_ptr(thing.toWorld));
    const glm::mat3 normals = glm::inverseTranspose(glm::mat3(thing.toWorld));
    glUniformMatrix3fv(shader.Place(kNormalsToWorld), 1, GL_FALSE, glm::value_ptr(normals));
    glUniform4fv(shader.Place(kLightsOn), 1, glm::value_ptr(thing.lightsOn));
    glDepthMask(shader.settings.hidesWhatLiesBehind);

    if (thing.mesh) {
        thing.mesh->Bind();
        glDrawElements(GL_TRIANGLES, GLsizei(thing.mesh->triangles.size()), GL_UNSIGNED_INT, nullptr);
        return;
    }
    glBindVertexArray(quadLayout.Get());
    glDrawElements(GL_TRIANGLES, thing.quads * 6, GL_UNSIGNED_INT,
                   reinterpret_cast<const void*>(size_t(thing.firstQuad) * 6 * sizeof(uint32_t)));
}

}  // namespace engine
