// Sound and video as components of objects, in a game without screen and loudspeaker.

#include <epoxy/gl.h>
#include <gtest/gtest.h>

#include <fstream>

#include "engine/Log.h"
#include "engine/World.h"
#include "engine/audio/AudioDevice.h"
#include "engine/audio/AudioSource.h"
#include "engine/graphics/Window.h"
#include "engine/video/VideoPlayer.h"
#include "engine/video/VideoWriter.h"
#include "support/TestPlatform.h"

using namespace engine;

namespace {

struct PlayerTest : testing::Test {
    // The members exist before this body runs. Clips, mixers and relative video addresses are then
    // looked for in the folder that the tests write to.
    PlayerTest() { Platform::Current().assetFolder = platform.folder; }

    /// One second of grey pictures, or of silence where there is no size.
    void WriteSecond(const std::string& name, int size) {
        // With size 0 the file gets no pictures, only the sound track.
        const auto writer = VideoWriter::Create(platform.files.PathOf(name), {size, size, 10, true});
        ASSERT_TRUE(writer);
        // Ten pictures at ten a second last as long as the kSampleRate samples of silence added
        // below.
        for (int i = 0; i < 10 && size > 0; ++i)
            writer->AddPicture(std::vector<uint8_t>(static_cast<size_t>(size * size * 4), 128));
        writer->AddSound(std::vector<StereoSample>(kSampleRate));
        ASSERT_TRUE(writer->Finish());
    }
    void RunFrames(int count) {
        for (int i = 0; i < count; ++i) {
            // The clock and the world move by the same step, the clock first. Eight frames make
            // exactly one second, as 0.125 has no rounding error in binary.
            platform.clock.Advance(TimeSpan::FromSeconds(0.125));
            world.RunFrame(0.125f);
        }
    }

    // Members are destroyed in reverse order, so the world with its objects goes first, then the
    // assets, and the platform last.
    TestPlatform platform;
    Assets assets;
    World world;
};

}  // namespace

TEST_F(PlayerTest, AClipTakesItsLengthAlsoWhenNothingIsHeard) {
    platform.files.Write("sounds/probe", {});  // makes the folder
    WriteSecond("sounds/second.ogg", 0);
    Object& object = Object::Create("speaker");
    auto& source = object.Add<AudioSource>();
    source.Play();
    EXPECT_FALSE(source.IsPlaying()) << "without a clip";
    source.Clip = Assets::Load<AudioClip>("second");
    ASSERT_TRUE(source.Clip);
    source.Play();
    // No AudioDevice is opened in this test, so the end must come from the time of the frames.
    // Seven frames are 0.875 seconds of a clip of one second. After the second Play() seven more
    // leave it running, and the eighth completes the second.
    RunFrames(7);
    EXPECT_TRUE(source.IsPlaying());
    source.Play();
    RunFrames(7);
    EXPECT_TRUE(source.IsPlaying()) << "a second Play() starts the clip anew";
    RunFrames(1);
    EXPECT_FALSE(source.IsPlaying());

    source.Loop = true;
    source.PlayOnActivate = true;
    // PlayOnActivate takes effect when the object becomes active, so it is switched off and on
    // again. The 100 frames are 12.5 seconds, far beyond the clip, which only a loop survives.
    object.SetActive(false);
    object.SetActive(true);
    RunFrames(100);
    EXPECT_TRUE(source.IsPlaying());
    object.SetActive(false);
    EXPECT_FALSE(source.IsPlaying());
}

TEST_F(PlayerTest, OnlyALoopEndsWithItsObject) {
    platform.files.Write("sounds/probe", {});
    WriteSecond("sounds/second.ogg", 0);
    AudioDevice& device = AudioDevice::Current();
    ASSERT_TRUE(device.Open());
    device.SetPaused(true);  // the test reads the samples itself
    for (const bool loops : {false, true}) {
        Object& object = Object::Create("speaker");
        auto& source = object.Add<AudioSource>();
        source.Clip = Assets::Load<AudioClip>("second");
        source.Loop = loops;
        source.Play();
        RunFrames(1);
        // The voice belongs to the mix and can outlive the object that started it. After half a
        // second a single clip of one second is still there, while the loop has already faded out.
        object.Destroy();
        RunFrames(1);
        std::vector<float> heard(kSampleRate);  // half a second
        device.Mix()->Read(heard);
        EXPECT_EQ(device.Mix()->Voices(), loops ? 0u : 1u);
        // These two reads bring the total to 1.5 seconds, past the end of the clip, so the next
        // round starts with an empty mix.
        device.Mix()->Read(heard);
        device.Mix()->Read(heard);
        EXPECT_EQ(device.Mix()->Voices(), 0u);
    }
    // The device is shared through Current(), so it is closed here and later tests don't find it
    // open.
    device.Close();
}

TEST_F(PlayerTest, AMixerIsLoadedFromItsFile) {
    std::ofstream(platform.folder + "/MainMixer.json") << R"({ "type": "AudioMixer", "Groups": [
        { "Name": "Master", "Parameter": "Master" },
        { "Name": "SFX", "Parameter": "SFXVolume", "Outer": "Master" }
    ] })";
    const auto mixer = Assets::Load<AudioMixer>("MainMixer");
    ASSERT_TRUE(mixer);
    EXPECT_TRUE(assets.Problems().empty());
    // Only the outer group is changed. The inner one was never set and counts as 1, so -20
    // decibels arrive as 0.1.
    mixer->SetFloat("Master", -20);
    EXPECT_NEAR(mixer->FindGroup("SFX")->Gain(), 0.1f, 1e-5f);
}

TEST_F(PlayerTest, AVideoIsPreparedPlaysAndEnds) {
    WriteSecond("film.mp4", 32);
    std::string events;
    auto& player = Object::Create("screen").Add<VideoPlayer>();
    // The film is played from within its own event, so the player must allow calls while it
    // reports.
    player.Prepared += Callback<>::Do([&] {
        events += "prepared ";
        EXPECT_EQ(player.FrameCount() / player.FrameRate(), 1);
        player.Play();
    });
    player.Ended += Callback<>::Do([&] { events += "ended "; });
    player.Failed += Callback<>::Do([&] { events += "failed "; });

    player.Address = "file://" + platform.folder + "/film.mp4";
    player.Prepare();
    EXPECT_EQ(events, "") << "no event is raised within Prepare()";
    // The first frame only finishes the preparing and starts the film. Seven of the eight frames
    // count for playing, 0.875 seconds, and the ninth frame brings the end.
    RunFrames(8);
    EXPECT_EQ(events, "prepared ");
    EXPECT_TRUE(player.IsPlaying());
    RunFrames(1);
    EXPECT_EQ(events, "prepared ended ");
    EXPECT_FALSE(player.IsPlaying());
    RunFrames(10);
    EXPECT_EQ(events, "prepared ended ");

    const LogRecorder log;
    // Play() without Prepare() does the preparing itself, and a missing file is reported by the
    // event as well.
    player.Address = "missing.mp4";
    player.Play();
    RunFrames(3);
    EXPECT_EQ(events, "prepared ended failed ");
    EXPECT_FALSE(player.IsPlaying());
}

TEST_F(PlayerTest, TheGraphicsCardGetsEachPicture) {
    std::string fault;
    const auto window = Window::Open({"test", 64, 64, false}, fault);
    ASSERT_TRUE(window) << fault;
    const auto writer = VideoWriter::Create(platform.folder + "/film.mp4", {32, 32, 10});
    // The brightness rises by 25 with each picture up to 225, so it tells which one is shown.
    for (int i = 0; i < 10; ++i) writer->AddPicture(std::vector<uint8_t>(32 * 32 * 4, 25 * i));
    ASSERT_TRUE(writer->Finish());

    // Without this the player wouldn't hand its pictures to the graphics card; the window above
    // supplies the OpenGL context for it.
    Platform::Current().headless = false;
    auto& player = Object::Create("screen").Add<VideoPlayer>();
    player.Address = "film.mp4";
    player.Play();
    // Reads the texture back from the card and returns the red value of its first pixel.
    const auto light = [&] {
        std::vector<uint8_t> rgba(32 * 32 * 4);
        glBindTexture(GL_TEXTURE_2D, player.Picture()->GlTexture());
        glGetTexImage(GL_TEXTURE_2D, 0, GL_RGBA, GL_UNSIGNED_BYTE, rgba.data());
        return rgba[0];
    };
    RunFrames(1);
    EXPECT_NEAR(light(), 0, 6);
    // Six frames have run, the first of which went into preparing. That leaves 0.625 seconds,
    // which lies in picture 6, and 6 * 25 = 150.
    RunFrames(5);
    EXPECT_NEAR(light(), 150, 6) << "0.625 seconds";
    // No frame is run after this call, so the first picture must be back in the texture as soon as
    // Play() returns.
    player.Play();
    EXPECT_NEAR(light(), 0, 6) << "it has begun anew";
}
