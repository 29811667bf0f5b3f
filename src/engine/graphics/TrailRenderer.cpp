/*
 * Records where a moving object has been as marks that age in Advance, and turns them into a strip
 * in Draw.
 */
#include "engine/graphics/TrailRenderer.h"

#include "engine/graphics/Ramp.h"

namespace engine {

REGISTER_COMPONENT(TrailRenderer);

void TrailRenderer::OnActivate() {
    Visible::OnActivate();
    Clear();
}

void TrailRenderer::Advance(float seconds) {
    for (Mark& mark : way) mark.age += seconds;
    while (way.size() > 1 && way.back().age > Time) way.pop_back();

    const Mark here{Owner().Position(), 0};
    // The front mark follows the object until the second is Step away; then it stays behind and a
    // new one leads.
    if (way.size() > 1 && glm::distance(way[1].position, here.position) < Step)
        way.front() = here;
    else
        way.push_front(here);
}

void TrailRenderer::Draw(SceneRenderer& renderer, const SceneView& view) {
    points.clear();
    for (const Mark& mark : way) {
        // The minimum avoids dividing by zero.
        const float part = mark.age / std::max(Time, 0.001f);
        points.push_back({mark.position, At(Widths, part, 0.5f), At(Colors, part, vec4(1)), part});
    }
    corners.clear();
    AddStrip(points, view.eye, corners);
    renderer.AddQuads(corners, ShownMaterial());
}

}  // namespace engine
