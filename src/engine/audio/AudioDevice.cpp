#include "engine/audio/AudioDevice.h"

#include <SDL.h>

#include <string>
#include <utility>
#include <vector>

#include "engine/Log.h"

namespace engine {

namespace {
constexpr int kSecondsBetweenTries = 3;
}

AudioDevice& AudioDevice::Current() {
    static AudioDevice device;
    return device;
}

bool AudioDevice::Open() {
    if (device) return true;
    SDL_AudioSpec wanted{};
    wanted.freq = kSampleRate;
    wanted.format = AUDIO_F32SYS;
    wanted.channels = 2;
    wanted.samples = 1024;  // 21 ms: a shot is heard with its flash
    wanted.userdata = &mix;
    wanted.callback = [](void* target, Uint8* bytes, int size) {
        static_cast<SoundMix*>(target)->Read({reinterpret_cast<float*>(bytes), size / sizeof(float)});
    };
    if (SDL_InitSubSystem(SDL_INIT_AUDIO) == 0) {
        device = SDL_OpenAudioDevice(nullptr, 0, &wanted, nullptr, 0);
        if (!device) SDL_QuitSubSystem(SDL_INIT_AUDIO);
    }
    if (!device && !isLost) LogWarning(std::string("No sound: ") + SDL_GetError());
    SetPaused(isPaused);
    return device != 0;
}

void AudioDevice::Close() {
    if (!device) return;
    SDL_CloseAudioDevice(std::exchange(device, 0));
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
}

void AudioDevice::SetPaused(bool paused) {
    constexpr int kFade = 30;  // milliseconds; the device reads the end of the sound in its next block
    isPaused = paused;
    mix.SetSilent(paused);
    if (!device) return;
    if (paused) SDL_Delay(kFade);
    SDL_PauseAudioDevice(device, paused);
}

void AudioDevice::Take(const SDL_Event& event) {
    if (event.type == SDL_AUDIODEVICEREMOVED && device && event.adevice.which == device) isLost = true;
}

void AudioDevice::ReopenIfLost(double now) {
    if (!isLost || now < nextTry) return;
    nextTry = now + kSecondsBetweenTries;
    // Keeps the same audio driver. Another one might open the hardware directly, and so lock out the sound
    // server when it comes back.
    if (device) SDL_SetHint(SDL_HINT_AUDIODRIVER, SDL_GetCurrentAudioDriver());
    Close();
    // Skips what would have been heard since the last try, so that sounds end on time and music has moved on.
    std::vector<float> unheard(size_t{2} * kSampleRate * kSecondsBetweenTries);
    mix.Read(unheard);
    isLost = !Open();
}

}  // namespace engine
