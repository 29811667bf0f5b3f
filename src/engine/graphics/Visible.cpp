/*
 * Keeps the list of active visible components and settles which material each draws with.
 * Activation and deactivation maintain the list; the Draw methods pass their mesh or strip to the
 * renderer with ShownMaterial.
 */
#include "engine/graphics/Visible.h"

#include "engine/graphics/Ramp.h"

namespace engine {

REGISTER_COMPONENT(MeshRenderer);
REGISTER_COMPONENT(LineRenderer);

void Visible::OnActivate() {
    place = all.size();
    all.push_back(this);
}

void Visible::OnDeactivate() {
    // The last entry fills the gap, so nothing else shifts, but the order changes: removing index
    // 0 of three moves index 2 there.
    all[place] = all.back();
    all[place]->place = place;
    all.pop_back();
}

void Visible::SetSharedMaterial(std::shared_ptr<engine::Material> shared) {
    material = std::move(shared);
    isOwn = false;
}

Material& Visible::OwnMaterial() {
    // Copies the shared or plain material once; SetSharedMaterial clears the flag, so a later call
    // copies again.
    if (!isOwn) material = ShownMaterial().Copy();
    isOwn = true;
    return *material;
}

const Material& Visible::ShownMaterial() const {
    static const engine::Material plain;
    return material ? *material : plain;
}

void MeshRenderer::Draw(SceneRenderer& renderer, const SceneView&) {
    if (Mesh) renderer.Add(*Mesh, ShownMaterial(), Owner().Matrix(), Owner().Layer());
}

void LineRenderer::Draw(SceneRenderer& renderer, const SceneView& view) {
    points.clear();
    float length = 0;
    for (size_t i = 0; i < Points.size(); ++i) {
        const vec3 place = Owner().ToWorld(Points[i]);
        if (i > 0) length += glm::distance(points.back().position, place);
        // Three points give 0, 0.5 and 1; a single point gives 0 instead of dividing by zero.
        const float part = static_cast<float>(i) / static_cast<float>(std::max<size_t>(1, Points.size() - 1));
        points.push_back({place, At(Widths, part, 1.0f), At(Colors, part, vec4(1)),
                          TextureLength > 0 ? length / TextureLength : part});
    }
    corners.clear();
    AddStrip(points, view.eye, corners);
    renderer.AddQuads(corners, ShownMaterial());
}

}  // namespace engine
