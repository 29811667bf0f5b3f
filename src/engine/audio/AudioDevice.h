#pragma once

// The machine's loudspeaker. A headless game never opens it, and a machine may have none: then nothing is
// heard, and the game goes on all the same.

#include <cstdint>

#include "engine/audio/SoundMix.h"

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

    /// Where sounds are started; none while no device is open.
    SoundMix* Mix() { return device ? &mix : nullptr; }

private:
    SoundMix mix;
    uint32_t device = 0;
};

}  // namespace engine
