/*
 * Taps through the settings menu over a live HUD and checks what it shows and what it changes in
 * the player's data, the cameras and the clock. The fixture writes progress and a boost, then
 * shows the menu layer and the HUD and lets two frames pass, so a test can begin with Open.
 * Changes made while the menu is shut are looked for after the next Open.
 */
#include "engine/web/Links.h"
#include "screens/ClosedShops.h"
#include "screens/Hud.h"

using engine::ScreenReader;

namespace velmora {
namespace {

/// The real menu, opened from the real HUD.
struct GameMenu : Hud {
    GameMenu() {
        Statistics().progress.SetHighestSector(123);
        Statistics().progress.Dimension = 2;
        Ship().boosts.SetPermanentBoost(BoostType::HullInc, 5);
        Show("screens/layers/Menu");
        Show("hud/Hud");
        Frame(2);
    }
    void Open() { Tap("Top/Settings"); }
    void Close() { Tap("Window/CloseButton"); }
    // Opens the field, erases the text it holds and types the new one. With isDone the enter key
    // confirms the edit; without it the back key drops it, which is how a test types Bob and still
    // finds the former name.
    void WriteName(std::string_view name, bool isDone = true) {
        Tap("Name/Edit");
        engine::Input& input = engine::Input::Current();
        while (!input.Keyboard()->Text().empty()) input.Keyboard()->EraseLast();
        input.Type(name);
        isDone ? input.PressEnter() : input.PressBack();
        Frame(2);
    }
};

TEST_F(GameMenu, ItShowsThePlayerAndReleasesTheShip) {
    const size_t cameras = engine::Camera::All().size();
    // The second visit would fail if the first had left a camera behind or the time factor at 0.
    for (int visit = 0; visit < 2; ++visit) {
        Open();
        EXPECT_TRUE(Shows("123") && Shows("13")) << ScreenReader::Describe();
        EXPECT_TRUE(Shows("(Connecting...)"));
        EXPECT_EQ(engine::Camera::All().size(), cameras + 1);
        EXPECT_EQ(TimeManager::Instance().TimeFactor(), 0);
        Close();
        EXPECT_EQ(engine::Camera::All().size(), cameras);
        EXPECT_EQ(TimeManager::Instance().TimeFactor(), 1);
    }
}

TEST_F(GameMenu, ANameIsKeptUpToItsThirtiethLetter) {
    Open();
    Tap("Name/Edit");
    engine::Input::Current().PressEnter();
    Frame(2);
    EXPECT_EQ(Statistics().meta.Name, "") << "a name that wasn't edited isn't stored";
    // 35 letters are typed and the stored name ends after 30, at the end of Seven.
    WriteName("Captain Elizabeth of the Seven Suns");
    EXPECT_EQ(Statistics().meta.Name, "Captain Elizabeth of the Seven");
    WriteName("");
    EXPECT_EQ(Statistics().meta.Name, "Captain Elizabeth of the Seven");
    EXPECT_TRUE(Shows("Captain Elizabeth of the Seven"));
    WriteName("Bob", false);
    EXPECT_EQ(Statistics().meta.Name, "Captain Elizabeth of the Seven");
    EXPECT_TRUE(Shows("Captain Elizabeth of the Seven"));
}

TEST_F(GameMenu, TheHangarSaysWhyItIsClosed) {
    Open();
    Tap("Content/Hangar");
    EXPECT_TRUE(Shows("Close the menu, let me finish")) << "there is no level here";
    Tap("Buttons/Close");
    Close();
    Statistics().progress.SetHighestSector(14);
    Open();
    Tap("Content/Hangar");
    EXPECT_TRUE(Shows("Our hangar opens in"));
}

TEST_F(GameMenu, DoublersThatThePlayerOwnsArentOffered) {
    Open();
    EXPECT_FALSE(ScreenReader::FindControl("Boosts/Damage")) << "there is no shop that sells the doubler";
    Close();
    // The shops have to exist before the menu opens again, or the damage doubler would stay hidden
    // as above and the check for credits would prove nothing.
    ClosedShops shops;
    Ship().boosts.SetPremiumBoost(PermanentPremiumBoostType::CreditsDoubler);
    Open();
    EXPECT_FALSE(ScreenReader::FindControl("Boosts/Credits"));
    EXPECT_TRUE(ScreenReader::FindControl("Boosts/Damage"));
}

TEST_F(GameMenu, TheTutorialCanKeepItOpen) {
    Open();
    tutorial.BlockButtons();
    Close();
    EXPECT_TRUE(Shows("Highest sector"));
    tutorial.AllowBlockedButton("CLICK_CATCHER");
    tutorial.AllowBlockedButton("");
    Close();
    EXPECT_FALSE(Shows("Highest sector"));
}

TEST_F(GameMenu, MailsToTheSupportHaveASubject) {
    Open();
    Tap("More/Support");
    EXPECT_TRUE(engine::OpenedLinks().back().ends_with("?subject=Starward%20Drift%20Feedback"))
        << engine::OpenedLinks().back();
}

}  // namespace
}  // namespace velmora
