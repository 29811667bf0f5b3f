#pragma once

// The machine's loudspeaker. A headless game never opens it, and a machine may have none: then nothing is
// heard, and the game goes on all the same.

#include <cstdint>

#include "engine/audio/SoundMix.h"

union SDL_Event;

namespace engine {

class AudioDevice {
public:
    AudioDevice() = default;
    ~AudioDevice() { Close(); }
    AudioDevice(const AudioDevice&) = delete;
    AudioDevice& operator=(const AudioDevice&) = delete;

    static AudioDevice& Current();

    /// False, with a line in the log, when the machine has no sound.
    bool Open();
    void Close();
    /// Silent while the game is in the background; all sounds go on where they were.
    void SetPaused(bool paused);

    /// Hears when the system takes the device away, as it does when its sound server ends.
    void Take(const SDL_Event& event);
    /// Call it in each frame: every few seconds it tries to get back what was taken away.
    void KeepPlaying(double now);

    /// Where sounds are started; none on a machine without sound.
    SoundMix* Mix() { return device || isLost ? &mix : nullptr; }

private:
    SoundMix mix;
    uint32_t device = 0;
    bool isPaused = false;
    bool isLost = false;
    double nextTry = 0;
};

}  // namespace engine
