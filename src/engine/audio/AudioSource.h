#pragma once

// Lets an object be heard. It plays one clip at a time, and on top of it any number of single sounds.

#include "engine/Component.h"
#include "engine/audio/AudioClip.h"
#include "engine/audio/SoundMix.h"

namespace engine {

class AudioSource : public Component {
public:
    std::shared_ptr<AudioClip> Clip;
    bool Loop = false;
    bool PlayOnActivate = false;
    float Volume = 1;
    /// The mixer and its group whose volumes count for this source. Looked up at its first sound.
    std::string Output = "MainMixer/SFX";

    void Fields(FieldList& f) { f(FIELDS(Clip, Loop, PlayOnActivate, Volume, Output)); }

    /// Plays the clip from its start, also when it is playing already.
    void Play();
    void Stop();
    /// True for the length of the clip, also on a machine without sound.
    bool IsPlaying() const;
    /// Plays a sound once, over whatever is playing. It is heard to its end even if this object is destroyed.
    void PlayOneShot(const std::shared_ptr<AudioClip>& sound);
    /// The same with one of several takes, chosen at random. When another of them began less than `apart`
    /// seconds ago, nothing is played: the sounds would only rattle.
    void PlayOneOf(const std::vector<std::shared_ptr<AudioClip>>& takes, float apart = 0);

    void SetVolume(float volume);

    void OnActivate() override;
    /// A loop ends with its object. Everything else is heard to its end.
    void OnDeactivate() override;

private:
    SoundMix::Settings Settings(bool loop);

    std::shared_ptr<const AudioGroup> group;
    SoundMix::Voice voice = SoundMix::kNoVoice;
    double endsAt = 0;  // by the clock since the program's start
};

}  // namespace engine
