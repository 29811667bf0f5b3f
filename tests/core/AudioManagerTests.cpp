/*
 * Checks volumes, background music and short sounds against the game's real assets. The fixture
 * points the platform at the asset folder and runs the start of AudioManager to its end; after
 * that, tests set volumes and read the mixer back in decibels, or ask which looping source is
 * playing. Short sounds are proved by counting the voices of the audio device, which is paused
 * meanwhile so that the count holds still.
 */
#include "core/audio/AudioManager.h"

#include <gtest/gtest.h>

#include "core/BackKey.h"
#include "core/audio/SoundList.h"
#include "engine/audio/AudioDevice.h"
#include "support/TestWorld.h"

namespace velmora {
namespace {

/// With the game's own music and mixer.
struct Audio : testing::Test {
    Audio() {
        // The folder has to be set before InitCo runs, since the start already needs the game's
        // assets.
        engine::Platform::Current().assetFolder = SOURCE_DIR "/assets";
        engine::RunToEnd(audio.InitCo());
    }
    float Decibels(const char* parameter) {
        // The result is dereferenced without a check, so the parameter must be one that MainMixer
        // exposes.
        return *engine::Assets::Load<engine::AudioMixer>("MainMixer")->GetFloat(parameter);
    }
    std::string Playing() {
        // Music is told apart from short sounds by its Loop flag. An empty name means that no
        // looping source was found playing.
        const auto* source = test.world.Find<engine::AudioSource>();
        return source && source->IsPlaying() && source->Loop ? source->Clip->Name() : "";
    }

    TestWorld test;
    AudioManager& audio = AudioManager::Instance();
};

TEST_F(Audio, VolumesGoToTheMixerInDecibels) {
    // The logarithm of 0 has no finite value, so silence is sent as -144. For 0.5 it is 20 *
    // log10(0.5), about -6.02.
    audio.SetSFXVolume(0);
    audio.SetMusicVolume(0.5f);
    audio.MuteMaster(true);
    EXPECT_EQ(Decibels("SFXVolume"), -144);
    EXPECT_NEAR(Decibels("MusicVolume"), -6.02f, 0.01f);
    EXPECT_EQ(Decibels("Master"), -144);
    audio.MuteMaster(false);
    EXPECT_EQ(Decibels("Master"), 0);
    // The getters keep giving the linear values from 0 to 1 that were set, whatever the mixer
    // holds.
    EXPECT_EQ(audio.SFXVolume(), 0);
    EXPECT_EQ(audio.MusicVolume(), 0.5f);
}

TEST_F(Audio, TheIntroIsAsLoudAsTheMusicWas) {
    audio.SetMusicVolume(0);
    audio.RememberMusicVolume();
    audio.SetMusicVolume(0.7f);  // as a new program begins
    audio.RecallMusicVolume();
    EXPECT_EQ(Decibels("MusicVolume"), engine::kSilentDecibels);

    // An empty file has no byte to read, so the volume set before stays at 0.7.
    test.platform.files.Write("volume.dat", {});
    audio.SetMusicVolume(0.7f);
    audio.RecallMusicVolume();
    EXPECT_EQ(audio.MusicVolume(), 0.7f) << "nothing was remembered";
    // The volume is kept as a single byte, and 255 stands for full volume, 1.
    test.platform.files.Write("volume.dat", engine::Bytes{255});
    audio.RecallMusicVolume();
    EXPECT_EQ(audio.MusicVolume(), 1);
}

TEST_F(Audio, MusicPlaysOnThroughScenes) {
    audio.PlayBackgroundMusic("Harbour");
    EXPECT_EQ(Playing(), "Harbour");
    // The authored scene lies in the test's own folder, so the platform has to look there from now
    // on. The music was started before this switch.
    engine::Platform::Current().assetFolder = test.platform.folder;
    test.Author("scenes/next.json", "{}");
    test.world.LoadScene("next");
    // The scene change needs a frame to take effect. The ASSERT below makes sure that it did, or
    // else the check of the music would prove nothing.
    test.RunFrames();
    ASSERT_EQ(test.world.SceneName(), "next");
    EXPECT_EQ(Playing(), "Harbour");
    audio.PlayBackgroundMusic("");
    EXPECT_EQ(Playing(), "Drift") << "without a name, the last track of the list plays";
}

TEST_F(Audio, ButtonsAndSoundListsAreHeard) {
    engine::AudioDevice& device = engine::AudioDevice::Current();
    ASSERT_TRUE(device.Open());
    device.SetPaused(true);  // so that no short sound ends before it is counted
    // The button has no click handler, yet one voice starts: the click sound comes with every
    // button.
    engine::Object::Create("button").Add<engine::Button>().Click();
    EXPECT_EQ(device.Mix()->Voices(), 1u);
    const auto close = engine::Callback<>::Do([] {});
    BackKey::Press();
    EXPECT_EQ(device.Mix()->Voices(), 1u) << "the back key makes no sound when nothing is open";
    BackKey::RegisterCallback(close);
    BackKey::Press();
    // BackKey is shared by the whole program, so the callback is taken out again before other
    // tests press the key.
    BackKey::UnregisterCallback(close);
    EXPECT_EQ(device.Mix()->Voices(), 2u);

    const size_t before = device.Mix()->Voices();
    auto& source = engine::Object::Create("gun").Add<engine::AudioSource>();
    SoundList sounds;
    sounds.PlaySound = true;
    // Three calls that must stay silent: an empty list, a null source, and a list whose PlaySound
    // is off. The voice count is unchanged after them.
    sounds.PlayRandomSound(&source);
    sounds.Sounds = {engine::Assets::Load<engine::AudioClip>("Laser")};
    sounds.PlayRandomSound(nullptr);
    sounds.PlaySound = false;
    sounds.PlayRandomSound(&source);
    EXPECT_EQ(device.Mix()->Voices(), before);
    sounds.PlaySound = true;
    // The generator's state is compared before and after, since one extra draw for a sound would
    // shift all random results that follow in the game.
    const auto random = test.platform.random.Save();
    sounds.PlayRandomSound(&source);
    EXPECT_EQ(device.Mix()->Voices(), before + 1);
    EXPECT_EQ(test.platform.random.Save(), random) << "sounds don't use the game's random generator";
    device.Close();
}

}  // namespace
}  // namespace velmora
