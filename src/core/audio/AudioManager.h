#pragma once

// The background music, the volumes that the player chooses, and the sounds that all buttons, all switches
// and the back key share. The music plays on while scenes change.

#include <memory>
#include <string>
#include <vector>

#include "core/config/MusicTrackConfig.h"
#include "engine/Routine.h"
#include "engine/audio/AudioMixer.h"
#include "engine/audio/AudioSource.h"
#include "engine/ui/Button.h"

namespace velmora {

class AudioManager : public engine::Living {
public:
    static AudioManager& Instance();

    /// Loads the list of music tracks.
    engine::Routine InitCo();

    // Volumes are linear, from 0 to 1.
    float SFXVolume() const { return sfxVolume; }
    void SetSFXVolume(float volume);
    float MusicVolume() const { return musicVolume; }
    void SetMusicVolume(float volume);
    /// Silences everything for a while, such as during a video with a sound of its own.
    void MuteMaster(bool mute);

    /// Stores the volume for the next start, whose intro plays before the player's settings are loaded.
    void RememberMusicVolume() const;
    /// Applies the stored volume, or the default at the first start.
    void RecallMusicVolume();

    /// Plays the track from its beginning, in a loop. An unknown id plays the last track of the list.
    void PlayBackgroundMusic(const std::string& id);

private:
    AudioManager();
    void ensureAudioSource();
    void SetDecibels(const char* parameter, float decibels);
    void OnAnyButtonClicked(engine::Button& button);
    void OnBackKey();

    engine::Ref<engine::AudioSource> audioSourceComp;  // plays the music
    engine::Ref<engine::AudioSource> buttonSource;
    std::shared_ptr<engine::AudioMixer> mixerComp;
    std::shared_ptr<engine::AudioClip> buttonSound, switchOnSound, switchOffSound, backSound;
    std::vector<std::shared_ptr<MusicTrackConfig>> backgroundMusicConfig;
    float sfxVolume = 0.7f;
    float musicVolume = 0.7f;
};

}  // namespace velmora
