/*
 * Drives two audio sources on one object that outlives scene changes: one loops the music, the
 * other plays the short sounds of buttons, switches and the back key. That object, the clips and
 * the mixer come into being at first use, so whatever touches them calls ensureAudioSource first.
 * Volumes arrive linear, are turned into decibels and go to the mixer's parameters. InitCo must
 * have finished before PlayBackgroundMusic has any effect.
 */
#include "core/audio/AudioManager.h"

#include <algorithm>
#include <cmath>

#include "core/BackKey.h"
#include "core/config/AsyncConfigLoader.h"
#include "core/texts/GameUtil.h"
#include "engine/Log.h"
#include "engine/Platform.h"
#include "engine/ui/Toggle.h"

using engine::Assets;
using engine::AudioSource;

namespace velmora {

namespace {
constexpr const char* kVolumeFile = "volume.dat";  // one byte, in percent
}

AudioManager& AudioManager::Instance() {
    static AudioManager manager;
    return manager;
}

// The subscriptions start with the first call of Instance(); a click before that makes no sound.
AudioManager::AudioManager() {
    engine::Button::AnyClicked().Add<&AudioManager::OnAnyButtonClicked>(this);
    BackKey::Heard().Add<&AudioManager::OnBackKey>(this);
}

engine::Routine AudioManager::InitCo() {
    AsyncConfigLoader<MusicTrackConfig> loader;
    co_await loader.LoadCo();
    backgroundMusicConfig = loader.Found();
}

void AudioManager::ensureAudioSource() {
    // Only audioSourceComp is tested, and it stands for everything set up below it. A clip or
    // mixer that couldn't be loaded isn't tried again while it is there.
    if (audioSourceComp) return;
    engine::Object& object = engine::Object::Create("BackgroundMusic");
    object.KeepAcrossScenes();
    audioSourceComp = &object.Add<AudioSource>();
    audioSourceComp->Output = "MainMixer/Music";
    buttonSource = &object.Add<AudioSource>();
    buttonSound = Assets::TryLoad<engine::AudioClip>("Tap");
    switchOnSound = Assets::TryLoad<engine::AudioClip>("ToggleOn");
    switchOffSound = Assets::TryLoad<engine::AudioClip>("ToggleOff");
    backSound = Assets::TryLoad<engine::AudioClip>("Back");
    mixerComp = Assets::TryLoad<engine::AudioMixer>("MainMixer");
}

void AudioManager::SetDecibels(const char* parameter, float decibels) {
    ensureAudioSource();
    if (mixerComp) mixerComp->SetFloat(parameter, decibels);
}

void AudioManager::SetSFXVolume(float volume) {
    sfxVolume = volume;
    SetDecibels("SFXVolume", util::GameUtil::LinearToDb(volume));
}

void AudioManager::SetMusicVolume(float volume) {
    musicVolume = volume;
    SetDecibels("MusicVolume", util::GameUtil::LinearToDb(volume));
}

void AudioManager::MuteMaster(bool mute) { SetDecibels("Master", mute ? engine::kSilentDecibels : 0); }

void AudioManager::RememberMusicVolume() const {
    // The clamp keeps the number within a byte: 0.7 becomes 70, and 1.3 becomes 100.
    const auto percent = static_cast<uint8_t>(std::lround(std::clamp(musicVolume, 0.0f, 1.0f) * 100));
    // Saves a write when the file already holds this very byte.
    if (engine::TheFiles().Read(kVolumeFile) == engine::Bytes{percent}) return;
    if (!engine::TheFiles().Write(kVolumeFile, {&percent, 1}))
        engine::LogWarning("The volume of the next intro couldn't be stored", kVolumeFile);
}

void AudioManager::RecallMusicVolume() {
    const auto stored = engine::TheFiles().ReadPart(kVolumeFile, 0, 1);
    // Without a stored byte the present value stays, which is 0.7 at the start. A byte above 100
    // counts as full volume.
    if (stored && !stored->empty()) musicVolume = std::min(stored->front() / 100.0f, 1.0f);
    SetMusicVolume(musicVolume);
}

void AudioManager::PlayBackgroundMusic(const std::string& id) {
    // An empty list must be turned away here, because back() below needs at least one track.
    if (backgroundMusicConfig.empty()) return;
    const auto chosen = std::find_if(backgroundMusicConfig.begin(), backgroundMusicConfig.end(),
                                     [&](const auto& track) { return track->Id == id; });
    ensureAudioSource();
    audioSourceComp->Clip =
        (chosen == backgroundMusicConfig.end() ? backgroundMusicConfig.back() : *chosen)->Music;
    audioSourceComp->Loop = true;
    audioSourceComp->Play();
}

void AudioManager::OnAnyButtonClicked(engine::Button& button) {
    ensureAudioSource();
    const auto* toggle = dynamic_cast<const engine::Toggle*>(&button);  // IsOn() changes after this event
    // A toggle that is still on is just being switched off, hence the seemingly reversed sounds.
    buttonSource->PlayOneShot(!toggle ? buttonSound : toggle->IsOn() ? switchOffSound : switchOnSound);
}

void AudioManager::OnBackKey() {
    ensureAudioSource();
    buttonSource->PlayOneShot(backSound);
}

}  // namespace velmora
