#pragma once

// Everything a camera can see: models, beams, trails, particles. It has one material, which it may share with
// others. What changes on one object alone goes into a copy that the object owns.

#include <memory>
#include <vector>

#include "engine/Object.h"
#include "engine/graphics/Material.h"
#include "engine/graphics/SceneRenderer.h"
#include "engine/graphics/Strip.h"

namespace engine {

class Visible : public Component {
public:
    void Fields(auto& f) { f("Material", material); }

    const std::shared_ptr<engine::Material>& SharedMaterial() const { return material; }
    void SetSharedMaterial(std::shared_ptr<engine::Material> shared);
    /// This object's own copy, made when it is first asked for.
    engine::Material& OwnMaterial();

    /// Called once a frame, also without a window, for what changes with time: particles and trails.
    virtual void Advance(float seconds) { (void)seconds; }
    virtual void Draw(SceneRenderer& renderer, const SceneView& view) = 0;

    void OnActivate() override;
    void OnDeactivate() override;
    static const std::vector<Visible*>& All() { return all; }

protected:
    /// The material to draw with; a plain one when none is set.
    const engine::Material& ShownMaterial() const;

private:
    std::shared_ptr<engine::Material> material;
    bool isOwn = false;
    static inline std::vector<Visible*> all;
    size_t place = 0;  // index in All()
};

class MeshRenderer : public Visible {
public:
    void Fields(auto& f) { Visible::Fields(f), f(FIELDS(Mesh)); }
    std::shared_ptr<engine::Mesh> Mesh;

    void Draw(SceneRenderer& renderer, const SceneView& view) override;
};

/// A beam or any other line with a width.
class LineRenderer : public Visible {
public:
    void Fields(auto& f) {
        Visible::Fields(f), f(FIELDS(Points, Widths, Colors));
        f(FIELDS(TextureLength));
    }
    std::vector<vec3> Points{{0, 0, 0}, {0, 0, 1}};
    std::vector<float> Widths{1};
    std::vector<vec4> Colors{vec4(1)};
    float TextureLength =
        0;  // after this many units the texture begins again; 0 stretches it over the whole line

    void SetWidth(float start, float end) { Widths = {start, end}; }
    void SetColor(const vec4& start, const vec4& end) { Colors = {start, end}; }

    void Draw(SceneRenderer& renderer, const SceneView& view) override;

private:
    std::vector<StripPoint> points;
    std::vector<Mesh::Vertex> corners;
};

}  // namespace engine
