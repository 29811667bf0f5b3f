#pragma once

// Several recordings of the same sound, so that a gun doesn't sound the same at every shot.

#include <memory>
#include <vector>

#include "engine/Random.h"
#include "engine/audio/AudioSource.h"

namespace velmora {

struct SoundList {
    bool PlaySound = false;
    std::vector<std::shared_ptr<engine::AudioClip>> Sounds;

    void Fields(auto& f) { f(FIELDS(PlaySound, Sounds)); }

    /// Null when the list is empty.
    std::shared_ptr<engine::AudioClip> GetRandomClip() const {
        static engine::Random random;  // not TheRandom(): sounds must not change the game's random sequence
        return Sounds.empty() ? nullptr : random.OneOf(Sounds);
    }
    /// Plays one of them, mixed with whatever the source is playing.
    void PlayRandomSound(engine::AudioSource* source) const {
        if (PlaySound && source) source->PlayOneShot(GetRandomClip());
    }
};

}  // namespace velmora
