#pragma once

// The machine's audio output. A headless game never opens it, and a machine may have none: then the game runs
// without sound.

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
    /// Silent while the game is in the background. Afterwards all sounds continue where they were.
    void SetPaused(bool paused);

    /// Notices when the system removes the device, as it does when its sound server ends.
    void Take(const SDL_Event& event);
    /// Call it in each frame: it tries to open a removed device again every few seconds.
    void ReopenIfLost(double now);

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
