#pragma once

// The particle systems of one effect, which start and stop together.
//
//     f("Particles", particles.all);

#include <algorithm>
#include <vector>

#include "engine/graphics/ParticleSystem.h"

namespace velmora {

struct ParticleList {
    std::vector<engine::Ref<engine::ParticleSystem>> all;

    void Play() const {
        for (const auto& one : all)
            if (one) one->Play();
    }
    /// Stops spawning; existing particles live on.
    void Stop() const {
        for (const auto& one : all)
            if (one) one->Stop();
    }
    void StopAndClear() const {
        for (const auto& one : all)
            if (one) one->Stop(), one->Clear();
    }
    bool IsPlaying() const {
        return std::ranges::any_of(all, [](const auto& one) { return one && one->IsPlaying(); });
    }
};

}  // namespace velmora
