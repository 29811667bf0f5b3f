/*
 * Connects a particle simulation to an object in the scene. Activation can start the state,
 * Advance moves it on with the object's matrix, and Draw turns each particle into a quad that
 * faces the camera.
 */
#include "engine/graphics/ParticleSystem.h"

#include <glm/packing.hpp>

#include "engine/graphics/Ramp.h"

namespace engine {

REGISTER_COMPONENT(ParticleSystem);

void ParticleSystem::OnActivate() {
    Visible::OnActivate();
    // The object's id as the seed gives the same object the same random sequence at each
    // activation.
    if (PlayOnActivation) state.Restart(Owner().Id());
}

void ParticleSystem::OnDeactivate() {
    Visible::OnDeactivate();
    Stop();
    Clear();
}

void ParticleSystem::Advance(float seconds) { state.Advance(Effect, seconds * PlaySpeed, Owner().Matrix()); }

void ParticleSystem::Draw(SceneRenderer& renderer, const SceneView& view) {
    const mat4 toCamera = Effect.FollowsObject ? view.toCamera * Owner().Matrix() : view.toCamera;
    // Corners are laid out flat before the camera and then taken back into the world, whichever
    // space the particles live in.
    const mat4 fromCamera = glm::inverse(view.toCamera);
    const float scale = glm::length(vec3(Owner().Matrix()[0]));
    corners.clear();
    for (const ParticleSystemState::Particle& particle : state.Particles()) {
        const float part = particle.age / particle.life;
        const float size = particle.size * scale * At(Effect.Sizes, part, 1.0f) / 2;
        const vec3 middle = toCamera * vec4(particle.position, 1);
        const float angle = glm::radians(particle.angle);
        vec2 across = vec2(std::cos(angle), std::sin(angle)) * size;
        vec2 along(-across.y, across.x);
        if (Effect.Stretch > 0) {
            const vec2 flight = vec2(vec3(toCamera * vec4(particle.velocity, 0)));
            const float speed = glm::length(flight);
            // With half a size of 0.5, a speed of 10 and a Stretch of 0.1, half the length is 0.5
            // + 0.5 = 1. A particle that hardly moves across the view has no direction to divide
            // out, so it stands upright.
            along = speed > 1e-4f ? flight / speed * (size + speed * Effect.Stretch / 2) : vec2(0, size);
            across = glm::normalize(vec2(along.y, -along.x)) * size;
        }
        Mesh::Vertex corner;
        corner.color = glm::packUnorm4x8(At(Effect.Colors, part, vec4(1)));
        corner.normal = vec3(0, 1, 0);
        for (const vec2 side : {vec2(-1, -1), vec2(1, -1), vec2(1, 1), vec2(-1, 1)}) {
            corner.position = fromCamera * vec4(middle + vec3(across * side.x + along * side.y, 0), 1);
            corner.onTexture = side * 0.5f + 0.5f;
            corners.push_back(corner);
        }
    }
    renderer.AddQuads(corners, ShownMaterial());
}

}  // namespace engine
