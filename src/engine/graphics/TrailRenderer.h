#pragma once

// The light that a moving thing leaves behind for a while.

#include <deque>

#include "engine/graphics/Strip.h"
#include "engine/graphics/Visible.h"

namespace engine {

class TrailRenderer : public Visible {
public:
    void Fields(auto& f) { Visible::Fields(f), f(FIELDS(Time, Widths, Colors, Step)); }
    float Time = 0.5f;                   // seconds until it is gone
    std::vector<float> Widths{0.5f, 0};  // from the object to the trail's end
    std::vector<vec4> Colors{vec4(1), vec4(1, 1, 1, 0)};
    float Step = 0.2f;  // units between two points of it

    /// Drops the whole trail, also its first point: the object may be moved before a new trail begins.
    void Clear() { way.clear(); }

    void OnActivate() override;
    void Advance(float seconds) override;
    void Draw(SceneRenderer& renderer, const SceneView& view) override;

private:
    struct Mark {
        vec3 position;
        float age;
    };
    std::deque<Mark> way;  // the newest comes first and moves with the object
    std::vector<StripPoint> points;
    std::vector<Mesh::Vertex> corners;
};

}  // namespace engine
