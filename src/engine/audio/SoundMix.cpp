/*
 * Keeps a list of playing voices that the game's calls change and Read turns into samples, with a
 * mutex between them. Read lets each voice add its samples to the output through AddTo, drops
 * those that have ended, and then has Limit bring the sum within range. Stopping just marks a
 * voice: it fades out in the following samples and is removed after that.
 */
#include "engine/audio/SoundMix.h"

#include <algorithm>
#include <cmath>

namespace engine {

namespace {

constexpr ptrdiff_t kAttackSamples = kSampleRate / 1000;    // fade-in, too short to soften a shot
// That is 384 samples, so the gain moves by at most 1/384 per sample.
constexpr float kGainStep = 1.0f / (0.008f * kSampleRate);  // from silence to full volume in 8 ms
constexpr float kCeiling = 0.84f;  // 1.5 dB of headroom: between two samples the wave can rise higher
constexpr float kLimitRecovery = 1.0f / (0.3f * kSampleRate);

}  // namespace

// Both callers run this before they take the lock, so that decoding or opening a file doesn't hold
// up the device's thread.
SoundMix::Playing SoundMix::Prepare(std::shared_ptr<AudioClip> clip, Settings settings) {
    Playing voice;
    clip->Prepare();
    if (clip->IsStreamed()) voice.decoder = AudioDecoder::Open(clip->File());
    voice.clip = std::move(clip);
    voice.settings = std::move(settings);
    // A delay of 0.01 s gives -480, which AddTo counts up to 0.
    voice.heard = -static_cast<ptrdiff_t>(voice.settings.delay * kSampleRate);
    if (!voice.settings.kind) voice.settings.kind = voice.clip;
    return voice;
}

SoundMix::Voice SoundMix::Start(std::shared_ptr<AudioClip> clip, Settings settings) {
    Playing voice = Prepare(std::move(clip), std::move(settings));
    const std::lock_guard lock(mutex);
    const Voice id = voice.id = ++lastId;
    Add(std::move(voice));
    return id;
}

void SoundMix::PlayOnce(std::shared_ptr<AudioClip> clip, Settings settings) {
    Playing voice = Prepare(std::move(clip), std::move(settings));
    const std::lock_guard lock(mutex);
    const auto apart = static_cast<ptrdiff_t>(voice.settings.apart * kSampleRate);
    for (Playing& other : voices) {
        // Voices with an id are passed over, since their volume belongs to whoever holds it. With
        // apart 0.05 the limit is 2400 samples: a sound of the same kind that is 1440 samples in
        // absorbs a new one without delay, which then lends it just its volume if that is louder.
        if (other.id != kNoVoice || other.settings.kind != voice.settings.kind ||
            std::abs(other.heard - voice.heard) > apart)
            continue;
        other.settings.volume = std::max(other.settings.volume, voice.settings.volume);
        return;
    }
    Add(std::move(voice));
}

void SoundMix::Add(Playing voice) {
    // A full mix stops the oldest sound that no caller controls by its voice. Music and loops stay.
    const auto fading =
        std::count_if(voices.begin(), voices.end(), [](const Playing& other) { return other.stopping; });
    // Voices already fading don't count, or each new sound during a fade would stop one more. If
    // no voice can be stopped, the list grows beyond kMostVoices.
    if (voices.size() - fading >= kMostVoices) {
        const auto oldest = std::find_if(voices.begin(), voices.end(), [](const Playing& other) {
            return other.id == kNoVoice && !other.stopping;
        });
        if (oldest != voices.end()) oldest->stopping = true;
    }
    voices.push_back(std::move(voice));
}

// Call it with the mutex held, and don't keep the pointer: adding or erasing voices moves them.
SoundMix::Playing* SoundMix::Find(Voice voice) {
    if (voice == kNoVoice) return nullptr;
    const auto found =
        std::find_if(voices.begin(), voices.end(), [&](const Playing& other) { return other.id == voice; });
    return found == voices.end() ? nullptr : &*found;
}

void SoundMix::SetVolume(Voice voice, float volume) {
    const std::lock_guard lock(mutex);
    if (Playing* playing = Find(voice)) playing->settings.volume = volume;
}

void SoundMix::Stop(Voice voice) {
    const std::lock_guard lock(mutex);
    if (Playing* playing = Find(voice)) playing->stopping = true;
}

void SoundMix::LetGo(Voice voice) {
    const std::lock_guard lock(mutex);
    // Without an id it also becomes one that Add may stop and PlayOnce may merge with.
    if (Playing* playing = Find(voice)) playing->id = kNoVoice;
}

void SoundMix::SetSilent(bool now) {
    const std::lock_guard lock(mutex);
    isSilent = now;
}

size_t SoundMix::Voices() const {
    const std::lock_guard lock(mutex);
    return voices.size();
}

void SoundMix::Read(std::span<float> output) {
    std::fill(output.begin(), output.end(), 0.0f);
    const std::lock_guard lock(mutex);
    // A voice adds its last samples in the same call that reports its end. Erasing keeps the
    // order, on which Add relies to find the oldest.
    std::erase_if(voices, [&](Playing& voice) { return !voice.AddTo(output, buffer); });
    Limit(output);
}

size_t SoundMix::Playing::TakeOnce(std::span<StereoSample> samples) {
    if (decoder) return decoder->Read(samples);
    const auto& all = clip->Samples();
    const size_t count = std::min(samples.size(), all.size() - position);
    std::copy_n(all.begin() + static_cast<std::ptrdiff_t>(position), count, samples.begin());
    position += count;
    return count;
}

void SoundMix::Playing::Rewind() {
    position = 0;
    if (decoder) decoder->Rewind();
}

size_t SoundMix::Playing::Take(std::span<StereoSample> samples) {
    size_t done = TakeOnce(samples);
    // Fills the block across the seam, so that a loop has no gap. With 200 samples left for a
    // block of 1024, 824 come from the start; a very short clip goes round several times.
    while (settings.loop && done < samples.size()) {
        Rewind();
        const size_t more = TakeOnce(samples.subspan(done));
        if (more == 0) break;  // nothing in it to repeat
        done += more;
    }
    return done;
}

bool SoundMix::Playing::AddTo(std::span<float> output, std::vector<StereoSample>& buffer) {
    buffer.resize(output.size() / 2);
    if (heard < 0) {
        // The start falls on the beginning of a block: with blocks of 1024, -1500 becomes -476,
        // then 0, and the third block is the first one heard. A voice stopped while waiting goes
        // unheard.
        heard = std::min<ptrdiff_t>(heard + std::ssize(buffer), 0);
        return !stopping;
    }
    const size_t count = Take(buffer);
    const float wanted = stopping ? 0 : settings.volume * (settings.group ? settings.group->Gain() : 1);
    // The first block takes its volume at once. Climbing there by kGainStep would soften the
    // attack.
    if (gain < 0) gain = wanted;
    for (size_t i = 0; i < count; ++i, ++heard) {
        // The last step lands exactly on the wanted gain, so the comparison with 0 below can end a
        // fade.
        gain += std::clamp(wanted - gain, -kGainStep, kGainStep);
        const float attack = heard < kAttackSamples ? static_cast<float>(heard) / kAttackSamples : 1;
        const float factor = gain * attack / 32768;
        output[2 * i] += buffer[i].left * factor;
        output[2 * i + 1] += buffer[i].right * factor;
    }
    return count == buffer.size() && !(stopping && gain == 0);
}

void SoundMix::Limit(std::span<float> output) {
    // Many sounds together may be louder than the device can play: turn all down for a moment, instead of
    // cutting the peaks off.
    for (size_t i = 0; i + 1 < output.size(); i += 2) {
        const float peak = std::max(std::abs(output[i]), std::abs(output[i + 1]));
        limit = isSilent ? std::max(limit - kGainStep, 0.0f) : std::min(limit + kLimitRecovery, 1.0f);
        // Drops at once and recovers slowly: a peak of 1.68 sets the limit to 0.5, and the way
        // back to 1 takes 0.15 s. Both sides share the factor, which keeps the balance between
        // them.
        if (peak * limit > kCeiling) limit = kCeiling / peak;
        output[i] *= limit;
        output[i + 1] *= limit;
    }
}

}  // namespace engine
