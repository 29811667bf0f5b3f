#pragma once

// Emits particles from its object and draws them, each one turned to the camera.

#include "engine/graphics/ParticleSystemState.h"
#include "engine/graphics/Visible.h"

namespace engine {

class ParticleSystem : public Visible {
public:
    void Fields(auto& f) { Visible::Fields(f), Effect.Fields(f), f(FIELDS(PlayOnActivation, PlaySpeed)); }
    ParticleEffect Effect;
    bool PlayOnActivation = true;
    float PlaySpeed = 1;

    void Play() { state.Play(); }
    void Stop() { state.Stop(); }
    void Clear() { state.Clear(); }
    /// Until the last particle is gone. False while the object is switched off.
    bool IsPlaying() const { return IsActive() && state.IsPlaying(); }
    const ParticleSystemState& State() const { return state; }

    void OnActivate() override;
    void OnDeactivate() override;
    void Advance(float seconds) override;
    void Draw(SceneRenderer& renderer, const SceneView& view) override;

private:
    ParticleSystemState state;
    std::vector<Mesh::Vertex> corners;
};

}  // namespace engine
