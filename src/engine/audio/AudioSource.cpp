/*
 * Starts sounds in the device's mix and keeps the voice of the current clip, so that it can be
 * stopped or changed later. Whether the clip is playing is told by the clock and not by the mix.
 * Single sounds get no voice, so Stop and SetVolume don't reach them.
 */
#include "engine/audio/AudioSource.h"

#include <cmath>
#include <limits>
#include <utility>

#include "engine/Platform.h"
#include "engine/World.h"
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

void AudioSource::OnDeactivate() {
    // An infinite end marks a loop. It goes by how Play started the clip, even if Loop was changed
    // since.
    if (std::isinf(endsAt)) return Stop();
    endsAt = 0;
    const SoundMix::Voice playing = std::exchange(voice, SoundMix::kNoVoice);
    // The voice is forgotten here as well, so a later Stop can't cut the sound off.
    if (SoundMix* mix = AudioDevice::Current().Mix()) mix->LetGo(playing);
}

bool AudioSource::IsPlaying() const { return TheClock().SinceStart() < endsAt; }

void AudioSource::PlayOneShot(const std::shared_ptr<AudioClip>& sound) {
    SoundMix* mix = AudioDevice::Current().Mix();
    if (sound && mix) mix->PlayOnce(sound, Settings(false));
}

void AudioSource::PlayOneOf(const std::vector<std::shared_ptr<AudioClip>>& takes, float apart) {
    static Random random;  // its own, since sounds mustn't change the game's random sequence
    SoundMix* mix = AudioDevice::Current().Mix();
    const auto sound = takes.empty() ? nullptr : random.OneOf(takes);
    if (!sound || !mix) return;
    SoundMix::Settings settings = Settings(false);
    // The first take stands for the whole list, so that PlayOnce sees different takes as one kind.
    settings.kind = takes.front();
    settings.apart = apart;
    mix->PlayOnce(sound, std::move(settings));
}

void AudioSource::SetVolume(float volume) {
    Volume = volume;
    if (SoundMix* mix = AudioDevice::Current().Mix()) mix->SetVolume(voice, volume);
}

SoundMix::Settings AudioSource::Settings(bool loop) {
    // Once found, the group is kept, and a later change of Output has no effect. While none is
    // found, each new sound looks again.
    if (!group) group = AudioMixer::GroupAt(Output);
    return {.volume = Volume, .loop = loop, .group = group, .delay = World::Current().FrameDelay()};
}

}  // namespace engine
