#pragma once

// Mixes all sounds that play at the same time. The game starts and stops voices; the audio device reads the
// mix from a thread of its own. Volumes change gradually, so that nothing clicks.

#include <cstdint>
#include <memory>
#include <mutex>
#include <span>
#include <vector>

#include "engine/audio/AudioClip.h"
#include "engine/audio/AudioMixer.h"

namespace engine {

class SoundMix {
public:
    using Voice = uint32_t;
    static constexpr Voice kNoVoice = 0;
    static constexpr size_t kMostVoices = 40;

    struct Settings {
        float volume = 1;
        bool loop = false;
        std::shared_ptr<const AudioGroup> group;  // none: heard as it is
        std::shared_ptr<AudioClip> kind;  // what several takes of a sound share; none: the clip itself
        float apart = 0;                  // seconds, in which no other single sound of its kind begins
        float delay = 0;                  // seconds until it begins
    };

    /// Plays from the start, until the end or until it is stopped.
    Voice Start(std::shared_ptr<AudioClip> clip, Settings settings);
    /// Plays once, without a voice to control it by. Of many that start at one moment, one of each kind is
    /// heard.
    void PlayOnce(std::shared_ptr<AudioClip> clip, Settings settings);
    void SetVolume(Voice voice, float volume);
    void Stop(Voice voice);
    /// Gives up control of the voice: it plays to its end.
    void LetGo(Voice voice);

    /// Fades to silence within 8 ms, or back within 0.3 s.
    void SetSilent(bool now);

    /// How many voices play now.
    size_t Voices() const;

    /// Writes the next samples, left and right in turn, between -1 and 1.
    void Read(std::span<float> output);

private:
    struct Playing {
        Voice id = kNoVoice;
        std::shared_ptr<AudioClip> clip;
        std::unique_ptr<AudioDecoder> decoder;  // of a long clip
        Settings settings;
        size_t position = 0;  // in a short clip
        ptrdiff_t heard = 0;  // samples since the start; negative before it
        float gain = -1;      // follows the volume; -1 before the first sample
        bool stopping = false;

        size_t Take(std::span<StereoSample> samples);
        size_t TakeOnce(std::span<StereoSample> samples);
        void Rewind();
        /// False once there is nothing more to hear.
        bool AddTo(std::span<float> output, std::vector<StereoSample>& buffer);
    };

    static Playing Prepare(std::shared_ptr<AudioClip> clip, Settings settings);
    void Add(Playing voice);
    Playing* Find(Voice voice);
    void Limit(std::span<float> output);

    mutable std::mutex mutex;
    std::vector<Playing> voices;  // the oldest first
    std::vector<StereoSample> buffer;
    Voice lastId = kNoVoice;
    float limit = 1;
    bool isSilent = false;
};

}  // namespace engine
