#pragma once

// Several recordings of the same sound, so that a gun doesn't rattle like a machine.

#include <memory>
#include <vector>

#include "engine/Random.h"
#include "engine/audio/AudioSource.h"

namespace velmora {

struct SoundList {
    bool PlaySound = false;
    std::vector<std::shared_ptr<engine::AudioClip>> Sounds;

    void Fields(auto& f) { f("PlaySound", PlaySound), f("Sounds", Sounds); }

    /// None when there are none.
    std::shared_ptr<engine::AudioClip> GetRandomClip() const {
        static engine::Random dice;  // its own: what is heard never changes what happens
        return Sounds.empty() ? nullptr : dice.OneOf(Sounds);
    }
    /// One of them, over whatever the source is playing.
    void PlayRandomSound(engine::AudioSource* source) const {
        if (PlaySound && source && !Sounds.empty()) source->PlayOneShot(GetRandomClip());
    }
};

}  // namespace velmora
