/*
 * Writes small sound files into the test's own folder, loads them as clips and measures what a mix
 * makes of them. Most tests run without a sound device: they start voices on a SoundMix and pull
 * samples out of it themselves, so time passes only as far as they read. The samples come back as
 * floats with left and right in turn, and the helpers reduce them to a peak or a greatest step
 * that can be compared with a worked-out level. The tests of the device let SDL's dummy driver do
 * the reading instead and choose the driver through the environment.
 */
#include <SDL.h>
#include <gtest/gtest.h>

#include <cmath>
#include <fstream>
#include <numbers>

#include "engine/Log.h"
#include "engine/audio/AudioDevice.h"
#include "engine/audio/AudioMixer.h"
#include "engine/audio/SoundMix.h"
#include "engine/video/VideoWriter.h"
#include "support/TestPlatform.h"

using namespace engine;

namespace {

// The samples go out as 16-bit PCM behind a header of 44 bytes. The stream closes when the
// function returns, so the file is complete before the caller loads it.
std::string WriteWav(const TestPlatform& platform, const std::string& name,
                     const std::vector<int16_t>& samples, int channels = 1, int rate = kSampleRate) {
    const std::string path = platform.folder + "/" + name;
    std::ofstream file(path, std::ios::binary);
    // Copies the first bytes of the value as they lie in memory. On a little-endian machine these
    // are the low ones, in the order that a RIFF file wants.
    const auto number = [&](uint32_t value, int bytes) {
        file.write(reinterpret_cast<const char*>(&value), bytes);
    };
    const auto size = static_cast<uint32_t>(samples.size() * 2);
    file << "RIFF";
    // The 36 covers what follows this field before the samples: 4 bytes of "WAVE", 24 of the
    // format chunk and 8 of the data chunk's head. Four samples give a size of 8, so 44 is written
    // here and the file has 52 bytes.
    number(36 + size, 4);
    file << "WAVEfmt ";
    number(16, 4), number(1, 2), number(channels, 2), number(rate, 4);
    // Bytes per second, bytes per sample of all channels together, and bits per sample. Mono at
    // 24000 gives 48000, 2 and 16.
    number(rate * channels * 2, 4), number(channels * 2, 2), number(16, 2);
    file << "data";
    number(size, 4);
    file.write(reinterpret_cast<const char*>(samples.data()), size);
    return path;
}

// Returns an empty path when a step fails, and the steps after a failed one are skipped.
std::string WriteOgg(const TestPlatform& platform, const std::string& name,
                     const std::vector<int16_t>& samples) {
    const std::string path = platform.folder + "/" + name;
    std::vector<StereoSample> stereo;
    // The writer takes stereo, so the one channel goes to both sides.
    for (const int16_t sample : samples) stereo.push_back({sample, sample});
    const auto writer = VideoWriter::Create(path, {.hasSound = true});
    return writer && writer->AddSound(stereo) && writer->Finish() ? path : std::string();
}

/// A wave of whole periods, so that a loop of it never jumps.
std::vector<int16_t> Wave(size_t length, double periods, double height = 16000) {
    // The sample at index length would be the same as the one at 0, and it is left out. So the
    // last sample is followed by the first at the usual distance when the wave is repeated.
    std::vector<int16_t> samples(length);
    for (size_t i = 0; i < length; ++i)
        samples[i] = static_cast<int16_t>(height * std::sin(2 * std::numbers::pi * periods * i / length));
    return samples;
}

// Counts in stereo samples, so it returns twice as many floats. It reads at most 2048 floats at a
// time: 4800 samples need five reads, the last with 1408. The mix moves on with it, and the next
// call hears what follows.
std::vector<float> Hear(SoundMix& mix, size_t samples) {
    std::vector<float> heard;
    while (heard.size() < samples * 2) {
        std::vector<float> part(std::min<size_t>(2048, samples * 2 - heard.size()));
        mix.Read(part);
        heard.insert(heard.end(), part.begin(), part.end());
    }
    return heard;
}

// The start is given in stereo samples, hence the doubling, and both channels count towards the
// peak.
float Loudest(const std::vector<float>& heard, size_t from = 0) {
    float loudest = 0;
    for (size_t i = from * 2; i < heard.size(); ++i) loudest = std::max(loudest, std::abs(heard[i]));
    return loudest;
}

/// The greatest step between neighbouring samples of the left channel. A click shows as a large one.
float GreatestStep(const std::vector<float>& heard) {
    float step = 0;
    // Left and right take turns, so neighbours of the same channel lie two floats apart.
    for (size_t i = 2; i < heard.size(); i += 2) step = std::max(step, std::abs(heard[i] - heard[i - 2]));
    return step;
}

}  // namespace

TEST(AudioClip, FilesOfEveryFormBecomeTheSameSamples) {
    const TestPlatform platform;
    const auto mono = AudioClip::Load(WriteWav(platform, "mono.wav", {1000, -2000, 3000, -4000}));
    ASSERT_TRUE(mono);
    // The samples are read only after Prepare(), here and in the other tests that look at them.
    mono->Prepare();
    ASSERT_EQ(mono->Samples().size(), 4u);
    EXPECT_EQ(mono->Samples()[3].left, -4000);
    EXPECT_EQ(mono->Samples()[3].right, -4000);

    // 24000 samples at 24000 a second last one second. They are converted to kSampleRate, so about
    // that many must come out, give or take 40 at the ends.
    const auto half = AudioClip::Load(WriteWav(platform, "half.wav", Wave(24000, 100), 1, 24000));
    half->Prepare();
    EXPECT_DOUBLE_EQ(half->Seconds(), 1);
    EXPECT_NEAR(static_cast<double>(half->Samples().size()), kSampleRate, 40);

    EXPECT_FALSE(AudioClip::Load(platform.folder + "/missing.wav"));
    // The file starts with the mark of a real Ogg page, so it has to be refused for what comes
    // after it, not for its first bytes.
    std::ofstream(platform.folder + "/broken.ogg") << "OggS, but no more";
    EXPECT_FALSE(AudioClip::Load(platform.folder + "/broken.ogg"));
}

TEST(SoundMix, LoopsHaveNoSeamWhetherShortOrStreamed) {
    const TestPlatform platform;
    for (const char* ending : {".wav", ".ogg"})
        for (const size_t length : {size_t{48000}, size_t{11 * kSampleRate}}) {
            // One period takes 480 samples: 48000 of them hold 100 periods. Another length must be
            // a multiple of 480 too, or the wave itself would jump at the seam.
            const auto wave = Wave(length, length / 480.0);
            std::string path = WriteWav(platform, "loop.wav", wave);
            // The comparison needs a std::string, as two char pointers would be compared by
            // address.
            if (ending != std::string(".wav")) path = WriteOgg(platform, "loop.ogg", wave);
            const auto clip = AudioClip::Load(path);
            ASSERT_TRUE(clip);
            EXPECT_DOUBLE_EQ(clip->Seconds(), static_cast<double>(length) / kSampleRate);
            SoundMix mix;
            mix.Start(clip, {.loop = true});
            // Two rounds and 1000 samples more pass the seam twice. The first 1000 floats, which
            // are 500 stereo samples, are then dropped so that the start of the voice isn't
            // measured.
            auto heard = Hear(mix, length * 2 + 1000);
            heard.erase(heard.begin(), heard.begin() + 1000);
            // The wave itself steps by 0.0064; compression adds a little noise.
            EXPECT_LT(GreatestStep(heard), 0.02f) << length << ending;
            // Looks at the last 480 stereo samples only. That is one whole period, so it contains
            // the full height of about 0.488 if the loop still sounds in its last round.
            EXPECT_NEAR(Loudest(heard, heard.size() / 2 - 480), 16000 / 32768.0, 0.02) << length << ending;
            EXPECT_EQ(mix.Voices(), 1u);
        }
}

TEST(SoundMix, StoppingSilenceAndVolumeChangesDoNotClick) {
    const TestPlatform platform;
    // A constant level of 16384 is 0.5 as a float. It has no steps of its own, so a step that is
    // found comes from the mix.
    const auto clip = AudioClip::Load(WriteWav(platform, "steady.wav", std::vector<int16_t>(9600, 16384)));
    SoundMix mix;
    const auto voice = mix.Start(clip, {.loop = true});
    const auto start = Hear(mix, 1000);
    EXPECT_NEAR(start.back(), 0.5f, 0.001f);
    mix.SetVolume(voice, 0.25f);
    const auto quieter = Hear(mix, 1000);
    EXPECT_NEAR(quieter.back(), 0.125f, 0.001f);
    mix.SetSilent(true);
    const auto silent = Hear(mix, 1000);
    EXPECT_EQ(silent.back(), 0);
    mix.SetSilent(false);
    // The volume set before the silence must still hold after it: the level returns to 0.5 * 0.25
    // = 0.125, not to 0.5.
    const auto back = Hear(mix, kSampleRate);
    EXPECT_NEAR(back.back(), 0.125f, 0.001f);
    EXPECT_LT(std::max(GreatestStep(silent), GreatestStep(back)), 0.01f);
    mix.Stop(voice);
    // A stopped voice fades out while the mix is read, so the voices are counted only after some
    // samples were heard.
    const auto stopped = Hear(mix, 1000);
    EXPECT_EQ(stopped.back(), 0);
    EXPECT_EQ(mix.Voices(), 0u);
    // The way from 0.5 down to 0.125 in steps below 0.01 takes at least 38 samples, so a change of
    // volume has to be spread out.
    EXPECT_LT(std::max(GreatestStep(quieter), GreatestStep(stopped)), 0.01f);
    EXPECT_LT(GreatestStep(start), 0.02f);
}

TEST(SoundMix, OneShotsOverlapButTwinsAreHeardOnce) {
    const TestPlatform platform;
    const auto clip = AudioClip::Load(WriteWav(platform, "shot.wav", std::vector<int16_t>(4800, 6000)));
    const float one = 6000 / 32768.0f;
    SoundMix mix;
    // Nothing is read between these two calls, so they begin at the same sample and count as one:
    // the level is 0.183, not 0.366. The third call comes 1000 samples later and is added.
    mix.PlayOnce(clip, {});
    mix.PlayOnce(clip, {});
    EXPECT_NEAR(Hear(mix, 1000).back(), one, 0.001f);
    mix.PlayOnce(clip, {});
    EXPECT_NEAR(Hear(mix, 1000).back(), 2 * one, 0.001f);
    // The last shot began at sample 1000 and lasts 4800, so it ends at 5800. By now 6800 have been
    // read.
    Hear(mix, 4800);
    EXPECT_EQ(mix.Voices(), 0u);

    const auto music = mix.Start(clip, {.loop = true});
    // The loop reads 2000 samples in all, fewer than one shot has. Without a limit 201 voices
    // would sound at its end, with a sum of about 36 instead of at most 1.
    for (int i = 0; i < 200; ++i) {
        mix.PlayOnce(clip, {});
        EXPECT_LE(Loudest(Hear(mix, 10)), 1.0f);
        EXPECT_LE(mix.Voices(), SoundMix::kMostVoices + 40) << "those fading out still count";
    }
    Hear(mix, 4800);
    EXPECT_EQ(mix.Voices(), 1u) << "music outlives any number of shots";
    mix.Stop(music);
}

TEST(SoundMix, TakesOfOneKindKeepApart) {
    const TestPlatform platform;
    const auto load = [&](const char* name) {
        return AudioClip::Load(WriteWav(platform, name, std::vector<int16_t>(9600, 1000)));
    };
    const auto first = load("first.wav"), second = load("second.wav"), other = load("other.wav");
    SoundMix mix;
    // Both takes name the first clip as their kind, so the second is measured against it although
    // it is another clip. At 48000 samples a second the distance of 0.05 seconds is 2400 samples:
    // after 2000 the take is refused, after 2500 it is played. The clip without a kind isn't held
    // back.
    mix.PlayOnce(first, {.kind = first, .apart = 0.05f});
    Hear(mix, 2000);
    mix.PlayOnce(second, {.kind = first, .apart = 0.05f});
    EXPECT_EQ(mix.Voices(), 1u);
    mix.PlayOnce(other, {});
    EXPECT_EQ(mix.Voices(), 2u);
    Hear(mix, 500);
    mix.PlayOnce(second, {.kind = first, .apart = 0.05f});
    EXPECT_EQ(mix.Voices(), 3u);
}

TEST(SoundMix, ASoundWithADelayBeginsThen) {
    const TestPlatform platform;
    const auto clip = AudioClip::Load(WriteWav(platform, "shot.wav", std::vector<int16_t>(4800, 6000)));
    const float one = 6000 / 32768.0f;
    SoundMix mix;
    // At 48000 samples a second the delay is 9600 samples. The shot without a delay fills the
    // first 4800, the next 4800 are silent, and the delayed shot fills the third part. The delay
    // also keeps the two from counting as twins.
    mix.PlayOnce(clip, {.delay = 0.2f});
    mix.PlayOnce(clip, {});
    EXPECT_NEAR(Loudest(Hear(mix, 4800)), one, 0.001f);
    EXPECT_EQ(Loudest(Hear(mix, 4800)), 0);
    EXPECT_NEAR(Loudest(Hear(mix, 4800)), one, 0.001f);
}

TEST(SoundMix, ManyLoudSoundsStayBelowFullScale) {
    const TestPlatform platform;
    // Three separate clips start at the same sample, so their peaks of 0.916 fall together and
    // would add up to 2.75. One decibel below full scale is 0.891. The lower bound makes sure that
    // the sum isn't turned down much further than that.
    SoundMix mix;
    // With 200 periods the content would repeat every 96 bytes, and FFmpeg might take the file for an MPEG
    // transport stream, whose packets can have 192.
    for (const char* name : {"one.wav", "two.wav", "three.wav"})
        mix.PlayOnce(AudioClip::Load(WriteWav(platform, name, Wave(9600, 199, 30000))), {});
    const float loudest = Loudest(Hear(mix, 9600));
    EXPECT_LT(loudest, 0.89f) << "1 dB stays free";
    EXPECT_GT(loudest, 0.8f);
}

TEST(AudioMixer, VolumesInDecibelsReachTheGroupsWithin) {
    const auto mixer = std::make_shared<AudioMixer>();
    mixer->Groups = {{"Master", "Master", ""}, {"Music", "MusicVolume", "Master"}};
    // The groups are filled in by hand here, not loaded from a file, so the test calls OnLoaded()
    // itself before it looks for a group.
    mixer->OnLoaded();
    const auto music = mixer->FindGroup("Music");
    EXPECT_FALSE(mixer->FindGroup("Voices"));
    EXPECT_FALSE(mixer->SetFloat("Voices", 0));
    // The gain is 10 to the power of decibels / 20, so -20 gives 0.1. At -144 it is about
    // 0.00000006, which the tolerance takes for 0.
    for (const auto& [decibels, gain] :
         {std::pair{0.0f, 1.0f}, {-6.0206f, 0.5f}, {-20.0f, 0.1f}, {-144.0f, 0.0f}}) {
        EXPECT_TRUE(mixer->SetFloat("MusicVolume", decibels));
        EXPECT_NEAR(music->Gain(), gain, 1e-5f);
        EXPECT_EQ(mixer->GetFloat("MusicVolume"), decibels);
    }
    mixer->SetFloat("MusicVolume", 0);
    // The gain of a group includes that of the group around it: Music is at 0 decibels itself and
    // still falls silent with Master.
    mixer->SetFloat("Master", kSilentDecibels);
    EXPECT_EQ(music->Gain(), 0);
    mixer->SetFloat("Master", 0);
    EXPECT_EQ(music->Gain(), 1);
}

TEST(AudioDevice, PlaysToTheEndAndFailsQuietly) {
    const TestPlatform platform;
    const LogRecorder log;
    AudioDevice device;
    EXPECT_FALSE(device.Mix());
    SDL_setenv("SDL_AUDIODRIVER", "nothing-like-it", 1);
    EXPECT_FALSE(device.Open());
    EXPECT_EQ(log.Count(LogLevel::Warning), 1);

    SDL_setenv("SDL_AUDIODRIVER", "dummy", 1);
    ASSERT_TRUE(device.Open());
    const auto clip = AudioClip::Load(WriteWav(platform, "short.wav", std::vector<int16_t>(480, 100)));
    device.Mix()->PlayOnce(clip, {});
    // The dummy driver reads the mix on a thread of its own, so the test can only wait. It gives
    // up after about two seconds.
    for (int i = 0; i < 200 && device.Mix()->Voices() > 0; ++i) SDL_Delay(10);
    EXPECT_EQ(device.Mix()->Voices(), 0u);
}

TEST(AudioDevice, ComesBackWithItsMusicWhenTheSoundServerDoes) {
    const TestPlatform platform;
    // SDL reports a closed device as stopped, so this holds only for one that is open and not
    // paused.
    const auto isOpen = [](SDL_AudioDeviceID id) {
        return SDL_GetAudioDeviceStatus(id) == SDL_AUDIO_PLAYING;
    };
    constexpr SDL_AudioDeviceID first = 2;  // as SDL counts them
    SDL_setenv("SDL_AUDIODRIVER", "dummy", 1);
    AudioDevice device;
    ASSERT_TRUE(device.Open());
    ASSERT_TRUE(isOpen(first));
    const auto clip = AudioClip::Load(WriteWav(platform, "short.wav", std::vector<int16_t>(480, 100)));
    device.Mix()->Start(clip, {.loop = true});

    SDL_Event removed{};
    removed.adevice = {.type = SDL_AUDIODEVICEREMOVED, .which = first};
    device.Take(removed);
    SDL_setenv("SDL_AUDIODRIVER", "nothing-like-it", 1);  // the server is still away
    // The argument is the present time in seconds. This try fails, the one at 11 comes too soon
    // after it and does nothing, and the one at 14 opens the device. SDL then gives it the same
    // number again, since that has become free.
    device.ReopenIfLost(10);
    EXPECT_FALSE(isOpen(first));
    ASSERT_TRUE(device.Mix()) << "the mix stays usable while there is no sound device";
    device.Mix()->PlayOnce(clip, {});
    EXPECT_EQ(device.Mix()->Voices(), 2u);

    SDL_setenv("SDL_AUDIODRIVER", "dummy", 1);
    device.ReopenIfLost(11);
    EXPECT_FALSE(isOpen(first)) << "after a failed try, the next one comes seconds later";
    device.ReopenIfLost(14);
    EXPECT_TRUE(isOpen(first));
    EXPECT_EQ(device.Mix()->Voices(), 1u)
        << "a short sound that ended while there was no device isn't played";
}
