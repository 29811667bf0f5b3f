/*
 * Opens the real windows from the asset folder on the menu layer and checks which answers they
 * report and which of them hears the back key. Dialogs sets up the world, the interface and the
 * layer, then a test pushes a window with a config whose callback adds a letter to answers.
 * Controls are tapped where the ScreenReader finds them, so a covered one can't be used. Frames
 * must pass after opening and tapping, for the windows to pop up and react. The last test loads
 * the window templates from their folders and measures their texts in each language.
 */
#include <gtest/gtest.h>

#include <filesystem>

#include "core/scene/InterSceneContext.h"
#include "core/scene/LayerUtil.h"
#include "core/time/TimeManager.h"
#include "engine/input/Input.h"
#include "engine/ui/Interface.h"
#include "engine/ui/ScreenReader.h"
#include "engine/web/Links.h"
#include "gamedb/TransactionDBManager.h"
#include "gamedb/model/UserData.h"
#include "rules/TutorialManager.h"
#include "screens/friends/PleaseWaitOverlays.h"
#include "screens/messages/ChangelogScreen.h"
#include "screens/messages/DevMessageScreen.h"
#include "screens/messages/EndOfBetaScreen.h"
#include "screens/signins/NewSavegameScreen.h"
#include "support/TestWorld.h"
#include "ui/GameLinks.h"
#include "ui/OpenScreen.h"
#include "ui/OutdatedClientScreen.h"
#include "ui/ScreenController.h"
#include "ui/WarningOverlays.h"

using engine::Assets;
using engine::Callback;
using engine::ScreenReader;
using engine::Template;

namespace velmora {
namespace {

/// The real windows on the menu layer, used by finger and back key.
struct Dialogs : testing::Test {
    // The asset folder has to be set before the first template is loaded, and the layer can be
    // fetched only after its template was instantiated.
    Dialogs() {
        engine::Platform::Current().assetFolder = SOURCE_DIR "/assets";
        test.world.Add(interface);
        Assets::Load<Template>("screens/layers/Menu")->Instantiate();
        layer = ScreenController::MenuInstance();
    }
    void Frame(int count = 1) {
        while (count-- > 0) {
            engine::Input::Current().BeginFrame();
            test.RunFrames();
        }
    }
    void Tap(const char* control) {
        Frame(4);  // the window has popped up
        const auto pixel = ScreenReader::FindControl(control);
        // The assertion leaves just this function, so after a failed tap the test goes on and may
        // report further failures.
        ASSERT_TRUE(pixel) << control << " among\n" << ScreenReader::Describe();
        engine::Input::Current().Tap(*pixel);
        Frame(3);
    }
    Callback<bool> Note() {
        return Callback<bool>::Do([this](bool yes) { answers += yes ? 'y' : 'n'; });
    }

    TestWorld test;
    TutorialManager tutorial;
    engine::Interface interface;
    ScreenController* layer;
    std::string answers;
};

TEST_F(Dialogs, AQuestionIsAnsweredOnce) {
    const auto ask = [&] {
        const auto config = std::make_shared<YesNoWarningOverlay::Config>();
        config->ClosedCallback = Note();
        // The name contains markup. Its opening bracket is replaced by a similar character, so the
        // name appears as written and can't change the size of the text.
        config->Text = "<size=5>Ann";
        layer->PushOverlay(Assets::Load<Template>("overlays/RemoveFriendWarning"), config);
    };
    ask();
    Frame(4);
    EXPECT_TRUE(ScreenReader::Shows("Remove ‹size=5>Ann from")) << ScreenReader::Describe();
    // The back key gives the answer no, and the tap on NoButton that follows must not add another
    // one.
    EXPECT_TRUE(BackKey::Press());
    Tap("NoButton");
    EXPECT_EQ(answers, "n") << "a question that is still open ignores a second answer";
    layer->PopOverlay();
    EXPECT_FALSE(BackKey::Press());
    ask();
    Tap("YesButton");
    EXPECT_EQ(answers, "ny");
    EXPECT_FALSE(ScreenReader::FindControl("ClickCatcher"))
        << "the window covers the middle of the click catcher";
}

TEST_F(Dialogs, OnlyTheUpperOneHearsTheBackKey) {
    const auto open = [&](const char* name, char noted) {
        const auto config = std::make_shared<SimpleScreenConfig>();
        // The callback closes its own overlay, so the next press reaches the one below it.
        config->ClosedCallback = Callback<>::Do([this, noted] {
            answers += noted;
            layer->PopOverlay();
        });
        layer->PushOverlay(Assets::Load<Template>(name), config);
    };
    open("overlays/LockedResearch", 'a');
    open("overlays/BountyRushRuns", 'b');
    EXPECT_TRUE(BackKey::Press());
    EXPECT_EQ(answers, "b");
    EXPECT_EQ(layer->OverlayCount(), 1);
    EXPECT_TRUE(BackKey::Press());
    EXPECT_EQ(answers, "ba");
    EXPECT_FALSE(BackKey::Press());
}

TEST_F(Dialogs, WaitingEndsWhenTheDataAreThere) {
    // Online data whose state the test sets by hand. The mailbox never counts as loaded, so the
    // wait for friends has to end without it.
    struct Data : engine::Living, ui::OnlineData {
        bool IsConnected() const override { return isConnected; }
        bool FriendsLoaded() const override { return loaded; }
        bool MailboxLoaded() const override { return false; }
        bool isConnected = true, loaded = false;
    } data;
    ui::OnlineData::Current = &data;
    const auto wait = [&] {
        const auto config = std::make_shared<ui::PleaseWaitOverlay::Config>();
        config->ClosedCallback = Note();
        layer->PushOverlay(Assets::Load<Template>("overlays/PleaseWaitFriends"), config);
    };
    wait();
    Tap("Cancel");
    data.loaded = true;
    Frame(2);
    EXPECT_EQ(answers, "n") << "after a cancel, the arrival of the data isn't reported";
    layer->PopOverlay();
    // The friends are loaded already when this overlay opens, so it reports yes by itself, without
    // a tap.
    wait();
    Frame(2);
    EXPECT_EQ(answers, "ny");

    layer->PopOverlay();
    data.isConnected = data.loaded = false;
    wait();
    Frame(2);
    Tap("Offline/Close");
    EXPECT_EQ(answers, "nyn") << "without a connection nothing will come";
}

/// When the ship is lost, the fight clears the screen.
TEST_F(Dialogs, AMessageThatTheFightClosesStaysUnread) {
    // In the first round the layer is cleared, which reports no and leaves the message unread. In
    // the second the button closes it, which reports yes.
    for (const bool isRead : {false, true}) {
        const auto config = std::make_shared<ui::DevMessageConfig>();
        config->EndedCallback = Note();
        OpenScreen(Assets::Load<Template>("screens/DevMessage"), config,
                   &ui::DevMessageConfig::EndedCallback);
        isRead ? Tap("Buttons/Close") : layer->ClearScreens();
        Frame(4);
    }
    EXPECT_EQ(answers, "ny");
}

TEST_F(Dialogs, ANewSavegameCanOnlyBeAccepted) {
    const auto config = std::make_shared<ui::NewSavegameScreen::Config>();
    config->EndedCallback = Note();
    config->CloudHighestSector = "123";
    config->CloudDimension = "4";
    // Counts the presses that get past the window to a handler registered before it. The window
    // must take the key without acting on it, so Press returns true and the count stays 0.
    int below = 0;
    const auto handler = Callback<>::Do([&] { ++below; });
    BackKey::RegisterCallback(handler);
    layer->PushScreen(Assets::Load<Template>("screens/NewSavegame"), config);
    EXPECT_TRUE(BackKey::Press());
    // The handler refers to a local variable, so it must not stay registered after this test.
    BackKey::UnregisterCallback(handler);
    EXPECT_EQ(below, 0);
    // The window stays open after a tap on GoOn, and a second tap reports yes again.
    Tap("GoOn");
    Tap("GoOn");
    EXPECT_EQ(answers, "yy");
    EXPECT_TRUE(ScreenReader::Shows("Sector 123, dimension 4")) << ScreenReader::Describe();

    // When all menus are closed at once, the answer is no.
    layer->ClearScreens();
    config->EndedCallback = Note();
    OpenScreen(ScreenReference<ui::NewSavegameConfig>("screens/NewSavegame"), config,
               &ui::NewSavegameConfig::EndedCallback);
    Frame(4);
    layer->ClearScreens();
    Frame(4);
    EXPECT_EQ(answers, "yyn");
}

TEST_F(Dialogs, ANewVersionIsFoundInTheStore) {
    const auto config = std::make_shared<OutdatedClientScreen::Config>();
    config->URL = "https://example.com/new";
    // The first round passes no config, and the button then leads to the store page. The second
    // uses the URL of the config.
    for (const auto& opened : {std::shared_ptr<OutdatedClientScreen::Config>(), config}) {
        layer->PushScreen(Assets::Load<Template>("screens/OutdatedClient"), opened);
        // The window takes the back key but doesn't close: Update can still be tapped afterwards.
        EXPECT_TRUE(BackKey::Press());
        Tap("Update");
        EXPECT_EQ(engine::OpenedLinks().back(), opened ? opened->URL : GameLinks::kStorePage);
        layer->PopScreen();
    }
}

TEST_F(Dialogs, NewsOfTheVersionAreReadOnce) {
    const auto news = std::make_shared<ui::ChangelogScreen::Config>();
    for (const bool byKey : {false, true}) {
        news->ClosedCallback = Callback<>::Do([this] { answers += '.'; });
        layer->PushScreen(Assets::Load<Template>("screens/Changelog"), news);
        // Key and button both report the end once. The tap after them finds the window still open
        // and must not report again, so two rounds give two dots. The cast to void gives both
        // branches the same type.
        byKey ? void(BackKey::Press()) : Tap("OK");
        Tap("OK");
        layer->PopScreen();
    }
    EXPECT_EQ(answers, "..");

    const auto thanks = std::make_shared<ui::EndOfBetaScreen::Config>();
    for (const char* control : {"Reset", "ClickCatcher"}) {
        thanks->EndedCallback = Note();
        layer->PushScreen(Assets::Load<Template>("screens/EndOfBeta"), thanks);
        // This screen leaves the back key alone, so Press finds no handler.
        EXPECT_FALSE(BackKey::Press());
        // The click catcher is tapped by position and not by name. It answers no, while Reset
        // answers yes.
        control == std::string("Reset") ? Tap(control) : engine::Input::Current().Tap({500, 1850});
        Frame(3);
        layer->PopScreen();
    }
    EXPECT_EQ(answers, "..yn");
}

TEST_F(Dialogs, ASyncErrorOffersRestoringAndSupport) {
    transaction::TransactionDBManager database;
    // The test changes the user's name in place, which the database offers only as const.
    auto& user = const_cast<transaction::db::UserData&>(database.User());
    util::InterSceneContext& context = util::InterSceneContext::Instance();
    // Removes a value that an earlier test may have left, so the one found at the end comes from
    // Restore.
    context.Clear(util::SceneKeys::SyncAuth);
    layer->PushScreen(Assets::Load<Template>("screens/ServerSyncError"));
    EXPECT_EQ(TimeManager::Instance().TimeFactor(), 0);
    TimeManager::Instance().SetTimeFactor(1);  // another question has ended
    test.RunFrames(8);                         // the answers fade in
    // The screen stops the time again by itself, even when something else has set it going while
    // it is open.
    EXPECT_EQ(TimeManager::Instance().TimeFactor(), 0);
    Tap("Support");
    const std::string mail = std::string("mailto:") + GameLinks::kSupportMail + "?subject=";
    // The subject is percent-encoded for the link. Without a user name it ends after the title.
    // With "abcd1234" the name follows in capitals and in two groups of four, as ABCD-1234.
    EXPECT_EQ(engine::OpenedLinks().back(), mail + "Starward%20Drift%20Sync%20Error");
    user.UserName = "abcd1234";
    Tap("Support");
    EXPECT_EQ(engine::OpenedLinks().back(), mail + "Starward%20Drift%20Sync%20Error%20ABCD-1234");
    Tap("Restore");
    EXPECT_EQ(context.Get<std::string>(util::SceneKeys::SyncAuth), "SESSIONID");
    // Restore leaves its value in the context and doesn't close the screen.
    EXPECT_EQ(layer->ScreenCount(), 1);
}

TEST_F(Dialogs, AllWindowsLoadAndTheirTextsFit) {
    util::LayerUtil::DefineLayers();
    std::vector<std::string> names;
    // Paths are made relative to this folder and lose their extension, which gives the names that
    // Load expects: screens/DevMessage.json becomes screens/DevMessage.
    const std::filesystem::path templates = SOURCE_DIR "/assets/templates";
    for (const char* folder : {"screens", "overlays", "events"})
        for (const auto& file : std::filesystem::recursive_directory_iterator(templates / folder))
            if (file.is_regular_file())
                names.push_back(file.path().lexically_relative(templates).replace_extension());
    engine::Object& canvas = *test.world.FindObject("Menu");
    for (const std::string& name : names) {
        const auto source = Assets::Load<Template>(name);
        ASSERT_TRUE(source) << name;
        if (name.starts_with("events") && !source->Get<IScreen>()) continue;  // a row is as wide as its list
        // Instantiated directly on the canvas, without the controller and without a config, so the
        // texts are those of the template.
        engine::Object& shown = source->Instantiate(&canvas);
        for (uint8_t language = 0; language < kLanguageCount; ++language) {
            LanguageManager::SetLanguage(static_cast<SupportedLanguages>(language));
            shown.ForEachInChildren<engine::Text>([&](const engine::Text& text) {
                // One unit is added against rounding, so a text without any place comes to exactly
                // 1 and is skipped below.
                const engine::vec2 room = text.Place().Size() + engine::vec2(1);
                if (room.x <= 1) return;  // its row is hidden, and has no place
                const engine::vec2 size = text.Letters().size;
                EXPECT_TRUE(size.x <= room.x && size.y <= room.y) << name << ": " << text.GetText();
            });
        }
        // The frame lets the window disappear before the next one is laid out.
        shown.Destroy();
        Frame();
    }
    // The language is set for the whole program, so later tests would run in the last one of the
    // loop without this.
    LanguageManager::SetLanguage(SupportedLanguages::EN);
    // Problems that the assets noted while loading don't stop the loop. They are reported here
    // together, each as a failure of its own.
    for (const engine::Fault& fault : test.assets.Problems()) ADD_FAILURE() << fault.Text();
}

}  // namespace
}  // namespace velmora
