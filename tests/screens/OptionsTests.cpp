/*
 * Opens the options over the menu, works their switches, sliders and buttons, and checks the
 * effect on the game, on the database and on the screen. A changed option acts immediately through
 * the application, audio or settings objects, but is written when the options close or the game is
 * left. Tests read it back through a newly made SettingsManager, as after a restart. Open and
 * Close run a few frames each, so that the overlay has finished changing before the next step.
 */
#include "core/BackKey.h"
#include "core/audio/AudioManager.h"
#include "core/texts/LanguageManager.h"
#include "device/DesktopGameService.h"
#include "engine/Application.h"
#include "engine/ui/Slider.h"
#include "engine/web/Links.h"
#include "online/account/FBManager.h"
#include "rules/SettingsManager.h"
#include "screens/Hud.h"
#include "screens/SlowNetwork.h"
#include "ui/OpenScreen.h"

namespace velmora::ui {
namespace {

struct OptionsTest : Hud {
    OptionsTest() {
        Show("screens/layers/Menu");
        Frame(2);
        Open();
    }
    // The language is global and one test leaves it in German, so English is restored for the
    // tests that follow.
    ~OptionsTest() override { LanguageManager::SetLanguage(SupportedLanguages::EN); }
    void Open() {
        OpenScreen(ScreenReference<SimpleScreenConfig>("screens/Options"), {.IsOverlay = true});
        Frame(4);
    }
    void Close() {
        BackKey::Press();
        Frame(4);
    }

    // Both members exist before the constructor's body opens the options, which act on them.
    engine::Application application;
    SettingsManager settings;
};

TEST_F(OptionsTest, EachActsAtOnceAndIsStoredWhenTheScreenCloses) {
    const uint64_t version = database.LatestLiveTransaction();
    Close();
    EXPECT_EQ(database.LatestLiveTransaction(), version) << "nothing is stored, since no option was changed";

    // Changed while the options are closed, so that the screen opened next is built for this
    // platform.
    engine::Platform::Current().name = "Android";
    Open();
    Tap("FrameRate/Switch");
    EXPECT_EQ(application.targetFrameRate, 30);
    Tap("FrameRate/Switch");
    EXPECT_EQ(application.targetFrameRate, 60);
    // The third tap leaves the frame rate limited to 30, so the value checked after the restart
    // differs from the one at the start.
    Tap("FrameRate/Switch");
    Tap("Awake/Switch");
    EXPECT_FALSE(application.screenMaySleep);
    Tap("Damage/Switch");
    EXPECT_TRUE(SettingsManager::DisableDamageNumbers());
    Tap("Reminders/Switch");
    Find("Music/Volume").Get<engine::Slider>()->SetValue(0.25f);
    EXPECT_EQ(AudioManager::Instance().MusicVolume(), 0.25f);
    Find("Effects/Volume").Get<engine::Slider>()->SetValue(0);
    EXPECT_EQ(AudioManager::Instance().SFXVolume(), 0);
    EXPECT_FALSE(engine::ScreenReader::FindControl("Tracks/Drift"))
        << "the track that is playing can't be chosen again";
    Tap("Tracks/Harbour");
    EXPECT_FALSE(engine::ScreenReader::FindControl("Tracks/Harbour"));
    EXPECT_TRUE(engine::ScreenReader::FindControl("Tracks/Drift"));
    // Many changes, yet no transaction so far. Closing the screen then stores them together, which
    // raises the version by exactly one.
    EXPECT_EQ(database.LatestLiveTransaction(), version);
    Close();
    EXPECT_EQ(database.LatestLiveTransaction(), version + 1);

    // Plays the part of the next start: its values come from what closing the screen has stored. A
    // volume of 0 must come back as 0 and not be taken for a missing value.
    const SettingsManager nextStart;
    EXPECT_TRUE(SettingsManager::CapFps() && SettingsManager::PreventSleepMode());
    EXPECT_TRUE(SettingsManager::DisableDamageNumbers() && SettingsManager::DisabledNotifications());
    EXPECT_EQ(nextStart.MusicVolume(), 0.25f);
    EXPECT_EQ(nextStart.SFXVolume(), 0);
    EXPECT_EQ(nextStart.CurrentBackgroundMusicId(), "Harbour");
}

// The options stay open throughout, so the stored values can't come from closing the screen.
// Pausing and closing the application are tried separately, each with an option of its own.
TEST_F(OptionsTest, TheyAreKeptWhenThePlayerLeavesTheGameFromThem) {
    Tap("Awake/Switch");
    application.SetPaused(true);
    EXPECT_TRUE(SettingsManager().PreventSleepMode());
    application.SetPaused(false);
    Tap("FrameRate/Switch");
    application.RequestClose();
    EXPECT_TRUE(SettingsManager().CapFps());
}

TEST_F(OptionsTest, ALanguageChangesEveryTextOnTheScreen) {
    Tap("Upper/Language");
    // The current language can't be chosen again, so the entry that doesn't respond moves along
    // with each choice.
    EXPECT_FALSE(engine::ScreenReader::FindControl("Content/English"));
    Tap("Content/Korean");
    EXPECT_TRUE(Shows("언어")) << engine::ScreenReader::Describe();
    EXPECT_FALSE(engine::ScreenReader::FindControl("Content/Korean"));
    EXPECT_TRUE(engine::ScreenReader::FindControl("Content/English"));
    Tap("Content/German");
    Close();
    EXPECT_TRUE(Shows("Optionen")) << "the options are back";
    // The language also decides which page is opened, as the German ending of the link shows.
    Tap("Lower/Privacy");
    EXPECT_TRUE(engine::OpenedLinks().back().ends_with("datenschutz"));
    Tap("Upper/Team");
    EXPECT_TRUE(Shows("Das Team"));
    // Two layers are open here, the team and the options beneath it, and each press of the back
    // key removes one.
    Close();
    Close();
    EXPECT_EQ(ScreenController::MenuInstance()->OverlayCount(), 0);
}

TEST_F(OptionsTest, TheGameServiceSaysWhetherItWorks) {
    EXPECT_TRUE(Shows("GPSM not working. Fixable = False")) << engine::ScreenReader::Describe();
    DesktopGameService service{"highest_sector"};
    GameService::Current = &service;
    // The backend is a shared static value, replaced for the single frame in which the screen
    // looks at the service. A failed EXPECT doesn't leave the test, so the line that restores it
    // is reached either way.
    const std::string backend = std::exchange(PilotPass::Backend, "http://127.0.0.1:1");
    Frame();
    EXPECT_TRUE(Shows("Signed out.") && !Shows("GPSM"));
    PilotPass::Backend = backend;
    Close();
    engine::Platform::Current().name = "iOS";
    Open();
    EXPECT_FALSE(Shows("Game service"));
}

TEST_F(OptionsTest, TheCommunityHasAWindowAndAPage) {
    SlowNetwork network;
    FBManager::Instance().Initialize();
    Tap("Community/Sign");
    // The reply is held back until this call, so signing in completes here and not at the tap. The
    // same button then signs out.
    network.Answer(true);
    EXPECT_TRUE(Shows("Sign out")) << engine::ScreenReader::Describe();
    Tap("Community/Sign");
    EXPECT_TRUE(Shows("Not signed in")) << engine::ScreenReader::Describe();

    Tap("Community/Player");
    EXPECT_TRUE(engine::ScreenReader::FindControl("Buttons/Sign")) << engine::ScreenReader::Describe();
    Close();
    EXPECT_EQ(ScreenController::MenuInstance()->OverlayCount(), 1) << "back in the options";

    // Counted beforehand, because the list of opened links may already hold earlier ones. Visiting
    // the page opens one link and closes the options too.
    const size_t links = engine::OpenedLinks().size();
    Tap("Community/Visit");
    Frame(4);
    EXPECT_EQ(engine::OpenedLinks().size(), links + 1);
    EXPECT_EQ(ScreenController::MenuInstance()->OverlayCount(), 0);
}

}  // namespace
}  // namespace velmora::ui
