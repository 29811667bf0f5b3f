#include "engine/audio/AudioSource.h"

#include <limits>
#include <utility>

#include "engine/Platform.h"
#include "engine/audio/AudioDevice.h"

namespace engine {

REGISTER_COMPONENT(AudioSource);

void AudioSource::OnActivate() {
    if (PlayOnActivate) Play();
}

void AudioSource::Play() {
    Stop();
    if (!Clip) return;
    endsAt = Loop ? std::numeric_limits<double>::infinity() : TheClock().SinceStart() + Clip->Seconds();
    if (SoundMix* mix = AudioDevice::Current().Mix()) voice = mix->Start(Clip, Settings(Loop));
}

void AudioSource::Stop() {
    endsAt = 0;
    const SoundMix::Voice playing = std::exchange(voice, SoundMix::kNoVoice);
    SoundMix* mix = AudioDevice::Current().Mix();
    if (playing && mix) mix->Stop(playing);
}

bool AudioSource::IsPlaying() const { return TheClock().SinceStart() < endsAt; }

void AudioSource::PlayOneShot(const std::shared_ptr<AudioClip>& sound) {
    SoundMix* mix = AudioDevice::Current().Mix();
    if (sound && mix) mix->PlayOnce(sound, Settings(false));
}

void AudioSource::SetVolume(float volume) {
    Volume = volume;
    if (SoundMix* mix = AudioDevice::Current().Mix()) mix->SetVolume(voice, volume);
}

void AudioSource::SetGroup(std::shared_ptr<const AudioGroup> newGroup) {
    group = std::move(newGroup);
    hasGroup = true;
}

SoundMix::Settings AudioSource::Settings(bool loop) {
    if (!hasGroup) {
        const size_t slash = Output.rfind('/');
        const auto mixer = Assets::TryLoad<AudioMixer>(Output.substr(0, slash));
        if (mixer && slash != std::string::npos) group = mixer->FindGroup(Output.substr(slash + 1));
        hasGroup = true;
    }
    return {Volume, loop, group};
}

}  // namespace engine
