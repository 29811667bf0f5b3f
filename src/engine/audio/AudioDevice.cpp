#include "engine/audio/AudioDevice.h"

#include <SDL.h>

#include <utility>

#include "engine/Log.h"

namespace engine {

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
    if (!device) LogWarning(std::string("No sound: ") + SDL_GetError());
    SetPaused(false);
    return device != 0;
}

void AudioDevice::Close() {
    if (!device) return;
    SDL_CloseAudioDevice(std::exchange(device, 0));
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
}

void AudioDevice::SetPaused(bool paused) {
    if (device) SDL_PauseAudioDevice(device, paused);
}

}  // namespace engine
