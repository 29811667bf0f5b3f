/*
 * Plays the sign-in screens through taps, typed text and frames, then checks the texts shown, the
 * number of open screens and the answers handed to callbacks. The fixture's network holds a login
 * back until the test answers it, so a screen can be closed or replaced while its login is
 * pending. The savegame conflict and the password question are opened with callbacks of the test's
 * own, which record what comes back.
 */
#include <SDL_events.h>

#include <functional>

#include "engine/web/Links.h"
#include "online/account/FBManager.h"
#include "screens/Hud.h"
#include "screens/SlowNetwork.h"
#include "screens/signins/FacebookConflictScreen.h"
#include "screens/signins/PassQuestion.h"
#include "ui/GameLinks.h"
#include "ui/OpenScreen.h"

namespace velmora {
namespace {

using ui::FacebookConflictConfig;
using ui::FacebookConflictResolution;

// The network is a member, so it has already made itself the current one when the constructor's
// body shows the menu layer.
struct SignInScreens : Hud {
    SignInScreens() { Show("screens/layers/Menu"), Frame(); }
    void Open(const char* screen) {
        OpenScreen(ScreenReference<SimpleScreenConfig>(screen));
        Frame(4);
    }
    SlowNetwork network;
};

TEST_F(SignInScreens, ALoginThatFailsClosesItsOwnScreenOnly) {
    FBManager::Instance().Initialize();
    Open("screens/FacebookLogin");
    Tap("Buttons/Sign");
    // The network changes its login state before it runs the callback, so whoever asks it from
    // there already sees the player as signed in.
    network.Answer(true);
    Frame();
    EXPECT_TRUE(Shows("You fly with us as") && Shows("Sign out"));
    Tap("Buttons/Sign");
    EXPECT_TRUE(Shows("Sign in") && !Shows("You fly with us as"))
        << "the screen stays open after signing out";

    // This login starts from the screen that stayed open after signing out. Its failure closes
    // that screen, so the count falls from 1 to 0.
    Tap("Buttons/Sign");
    network.Answer(false);
    Frame(2);
    EXPECT_EQ(ScreenController::MenuInstance()->ScreenCount(), 0);

    Open("screens/FacebookLogin");
    Tap("Buttons/Sign");
    // Closing the screen doesn't answer the login. The network still holds the first screen's
    // callback, and the second screen starts no login that would replace it.
    Tap("Window/CloseButton");
    Open("screens/FacebookLogin");
    network.Answer(false);
    Frame(2);
    EXPECT_EQ(ScreenController::MenuInstance()->ScreenCount(), 1)
        << "the failed login belongs to the first screen, not to this one";
    // The late failure must not resume the game either, because the second screen is still open.
    EXPECT_EQ(TimeManager::Instance().TimeFactor(), 0);
}

TEST_F(SignInScreens, TheGamesPageOpensInTheCommunitysProgramIfThereIsOne) {
    Open("screens/FacebookLogin");
    for (const auto& [hasApp, platform, page] : {std::tuple(false, "Linux", GameLinks::kSocialPage),
                                                 {true, "Linux", GameLinks::kSocialAppPage},
                                                 {false, "iOS", GameLinks::kSocialPage},
                                                 {true, "iOS", GameLinks::kSocialAppProfile}}) {
        // One screen serves all four rounds, so app and platform have to be looked up at the tap,
        // not when the screen opens.
        network.hasApp = hasApp;
        engine::Platform::Current().name = platform;
        Tap("Buttons/Visit");
        EXPECT_EQ(engine::OpenedLinks().back(), page);
    }
}

TEST_F(SignInScreens, AConflictOfTwoSavegamesIsAnsweredOnce) {
    using enum FacebookConflictResolution;
    using Answer = std::optional<FacebookConflictResolution>;
    std::vector<Answer> answers;
    // The second press comes at once and must not add a second answer.
    const auto pressBack = [] { BackKey::Press(), BackKey::Press(); };
    const auto closeFromOutside = [] { ScreenController::MenuInstance()->ClearScreens(); };
    for (const std::function<void()>& end : {std::function<void()>([this] { Tap("UseLocal"); }),
                                             {[this] { Tap("UseCloud"); }},
                                             {[this] { Tap("Buttons/SignOut"); }},
                                             {pressBack},
                                             {closeFromOutside}}) {
        const auto config = std::make_shared<FacebookConflictConfig>();
        config->LocalUserHighestSector = 1500, config->LocalUserDimension = 2;
        config->EndedCallback =
            engine::Callback<Answer>::Do([&](Answer answer) { answers.push_back(answer); });
        OpenScreen(ScreenReference<FacebookConflictConfig>("screens/FacebookConflict"), config,
                   &FacebookConflictConfig::EndedCallback);
        Frame(4);
        EXPECT_TRUE(Shows("1.50K")) << engine::ScreenReader::Describe();
        end();
        Frame(2);
    }
    // Five rounds give five answers in the order of the list above. A callback that ran twice or
    // not at all would change the length.
    EXPECT_EQ(answers, (std::vector<Answer>{UseLocal, UseCloud, Logout, Logout, std::nullopt}))
        << "the back key signs out; closing all menus gives no answer";
}

TEST_F(SignInScreens, TabLeadsFromThePilotsNameToThePassword) {
    auto& question = *ui::DeviceWindow::Open<ui::PassQuestion>("screens/PassQuestion", "Pass");
    PassAnswer given;
    question.Ask(engine::Callback<const PassAnswer&>::Do([&](const PassAnswer& answer) { given = answer; }));
    Frame();
    Tap("Content/Name");
    engine::Input& input = engine::Input::Current();
    input.Type(" Vega ");
    SDL_Event tab{};
    tab.type = SDL_KEYDOWN;
    tab.key.keysym.sym = SDLK_TAB;
    input.Take(tab);
    Frame();
    input.Type("moonrise");
    Tap("Buttons/SignIn");
    // The spaces typed around the name are dropped: " Vega " arrives as "Vega".
    EXPECT_EQ(given.name + "/" + given.password, "Vega/moonrise");
    question.Close();
}

}  // namespace
}  // namespace velmora
