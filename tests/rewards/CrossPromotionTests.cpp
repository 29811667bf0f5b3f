// The film of another game, as the player sees it.

#include "core/BackKey.h"
#include "core/audio/AudioManager.h"
#include "engine/audio/AudioMixer.h"
#include "engine/video/VideoDecoder.h"
#include "engine/video/VideoPlayer.h"
#include "engine/web/Links.h"
#include "screens/Hud.h"
#include "screens/ads/OrvexContext.h"

using engine::Callback;

namespace velmora::ui {
namespace {

struct CrossPromotion : Hud {
    CrossPromotion() {
        ad.VideoURL = "https://x/film.mp4", ad.VideoSHA1 = std::string(40, 'a');
        ad.IconURL = "https://x/icon.png", ad.IconSHA1 = std::string(40, 'b');
        ad.InstallLink = "https://comet-harbor.example";
        ad.BgColor = "red?", ad.Title = "Comet Harbor", ad.ButtonText = "Play";
        // The film must lie at the path the advertisement gives before it is shown, so it is
        // copied there first.
        std::filesystem::create_directories(test.platform.folder + "/orvex");
        std::filesystem::copy(SOURCE_DIR "/assets/videos/Intro.mp4",
                              test.platform.folder + "/" + ad.GetVideoPath());
        // The template names the window to open. It must be written and its folder added as "own"
        // before Show() can find it.
        test.Author("templates/Promotions.json",
                    R"({ "OrvexContext": { "promoPrefab": "screens/CrossPromotion" } })");
        engine::Assets::Current().AddFolder("own", test.platform.folder);
        context = Show("own/Promotions").Get<OrvexContext>();
    }
    void Play() {
        context->ShowXPromo(
            ad, Callback<bool>::Do([this](bool wasTapped) { answers += wasTapped ? "tapped " : "closed "; }));
    }
    void PressBack() {
        engine::Input::Current().PressBack();
        Frame(4);
    }

    OrvexRewardedAdManager library;
    OrvexService::AdConfiguration ad;
    engine::Ref<OrvexContext> context;
    std::string answers;
};

TEST_F(CrossPromotion, IsClosedWhenTheFilmIsOver) {
    Play();
    Frame(10);
    EXPECT_TRUE(Shows("Comet Harbor"));
    const double film = engine::VideoDecoder::Open(SOURCE_DIR "/assets/videos/Intro.mp4")->Seconds();
    // The window shows the time left in whole seconds, rounded down. A film of 4.0 seconds would
    // give 4.0 - 1.1 = 2.9 and so "2 sec".
    EXPECT_TRUE(Shows(std::to_string(static_cast<int>(film - 1.1)) + " sec"));
    EXPECT_EQ(TimeManager::Instance().TimeFactor(), 0);
    EXPECT_TRUE(IsSilent());
    PressBack();
    EXPECT_EQ(answers, "") << "the film can't be closed before its end";
    // Leads past the end of the film, from where closing is allowed.
    Frame(35);
    Tap("CrossPromotion/Close");
    EXPECT_EQ(answers, "closed ");
    EXPECT_FALSE(Shows("Comet Harbor"));
    EXPECT_EQ(TimeManager::Instance().TimeFactor(), 1);
    EXPECT_FALSE(IsSilent());
}

TEST_F(CrossPromotion, HasTheVolumeOfTheMusicThoughTheGameIsMute) {
    Play();
    Frame(2);
    // The group the film's player sends its sound to, whose gain can be read apart from the game's
    // sound.
    const auto film = engine::AudioMixer::GroupAt(Find("CrossPromotion").Get<engine::VideoPlayer>()->Output);
    ASSERT_TRUE(film);
    for (const float volume : {0.0f, 1.0f}) {
        AudioManager::Instance().SetMusicVolume(volume);
        EXPECT_EQ(film->Gain(), volume);
        // Holds at full volume too: the film is heard through its own group while the game stays
        // mute.
        EXPECT_TRUE(IsSilent());
    }
}

TEST_F(CrossPromotion, LeadsOnlyToWebPages) {
    // Opened links may remain from earlier tests, so only the difference counts.
    const size_t before = engine::OpenedLinks().size();
    Play();
    Frame(2);
    Tap("CrossPromotion/Play");
    ASSERT_EQ(engine::OpenedLinks().size(), before + 1);
    // A tap on the button opens the page but doesn't end the film; the answer comes when the
    // window is closed after its end.
    Frame(45);
    PressBack();
    EXPECT_EQ(answers, "tapped ");

    // A link of another kind opens nothing, so the count stays where the first tap left it.
    ad.InstallLink = "mailto:somebody@example.org";
    Play();
    Frame(2);
    Tap("CrossPromotion/Play");
    EXPECT_EQ(engine::OpenedLinks().size(), before + 1);
}

/// A player who was away for long comes back to the report of the earnings, which opens behind the film. The
/// menu in which the film began is gone then.
TEST_F(CrossPromotion, AScreenThatOpensBehindItWaits) {
    struct : engine::Living, PausingMenus {
        bool KeepGameStopped() const override { return isOpen; }
        bool isOpen = true;
    } menus;
    TimeManager& time = TimeManager::Instance();
    time.SetPausingMenus(&menus);
    // The game already stands still when the film begins, as it does under an open menu.
    time.SetTimeFactor(0);
    for (const bool isAway : {false, true}) {
        Play();
        Frame(2);
        int taken = 0;
        const auto report = Callback<>::Do([&] { ++taken; });
        // The report registers after the film and would come first by order, yet it must not get
        // the key while the film is there.
        BackKey::RegisterCallback(report);
        menus.isOpen = !isAway;
        EXPECT_TRUE(BackKey::Press());
        Frame(45);
        // The film is over by now but its window still takes the key.
        EXPECT_TRUE(BackKey::Press());
        EXPECT_EQ(taken, 0);
        PressBack();
        // The bool stands for the factor: 0 while the menu is still open, 1 when it has gone and
        // nothing else stops the game.
        EXPECT_EQ(time.TimeFactor(), isAway);
        EXPECT_TRUE(BackKey::Press());
        EXPECT_EQ(taken, 1);
        // The report counts in a variable of this round, so it must be gone before the next.
        BackKey::UnregisterCallback(report);
    }
    EXPECT_EQ(answers, "closed closed ");
}

TEST_F(CrossPromotion, GivesSoundAndTimeBackWhateverHappens) {
    Play();
    Frame(2);
    // The window vanishes without being closed, and the caller must still be answered and time and
    // sound restored.
    Find("CrossPromotion").Destroy();
    Frame(4);
    EXPECT_EQ(answers, "closed ");
    EXPECT_EQ(TimeManager::Instance().TimeFactor(), 1);
    EXPECT_FALSE(IsSilent());

    // Replaces the film with bytes that can't be decoded; the file stays like this for the rest of
    // the test.
    test.platform.files.Write(ad.GetVideoPath(), engine::BytesOf("no film"));
    Play();
    Frame(3);
    Tap("CrossPromotion/Close");
    EXPECT_EQ(answers, "closed closed ") << "a film that can't be played can be closed at once";

    Play();
    Frame(2);
    // Now the context that opened the window goes, not the window itself, and the answer must
    // still arrive.
    context->Owner().Destroy();
    Frame();
    EXPECT_EQ(answers, "closed closed closed ");
    EXPECT_FALSE(IsSilent());
}

}  // namespace
}  // namespace velmora::ui
