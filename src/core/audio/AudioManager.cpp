#include "core/audio/AudioManager.h"

#include <algorithm>

#include "core/config/AsyncConfigLoader.h"
#include "core/texts/GameUtil.h"
#include "engine/ui/Toggle.h"

using engine::Assets;
using engine::AudioSource;

namespace velmora {

AudioManager& AudioManager::Instance() {
    static AudioManager manager;
    return manager;
}

AudioManager::AudioManager() { engine::Button::AnyClicked().Add<&AudioManager::OnAnyButtonClicked>(this); }

engine::Routine AudioManager::InitCo() {
    AsyncConfigLoader<MusicTrackConfig> loader;
    co_await loader.LoadCo();
    backgroundMusicConfig = loader.Found();
}

void AudioManager::ensureAudioSource() {
    if (audioSourceComp) return;
    engine::Object& object = engine::Object::Create("BackgroundMusic");
    object.KeepAcrossScenes();
    audioSourceComp = &object.Add<AudioSource>();
    buttonSource = &object.Add<AudioSource>();
    buttonSound = Assets::TryLoad<engine::AudioClip>("Tap");
    switchOnSound = Assets::TryLoad<engine::AudioClip>("ToggleOn");
    switchOffSound = Assets::TryLoad<engine::AudioClip>("ToggleOff");
    mixerComp = Assets::TryLoad<engine::AudioMixer>("MainMixer");
    if (mixerComp) audioSourceComp->SetGroup(mixerComp->FindGroup("Music"));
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

void AudioManager::PlayBackgroundMusic(const std::string& id) {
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
    const auto* toggle = dynamic_cast<const engine::Toggle*>(&button);  // it turns over after this
    buttonSource->PlayOneShot(!toggle ? buttonSound : toggle->IsOn() ? switchOffSound : switchOnSound);
}

}  // namespace velmora
