/*
 * Opens the windows that reveal ship parts and other rewards and checks through one string, to
 * which callbacks append, what was granted and in which order. Reveal loads the menu layer, then a
 * test fills a config and hands it to OpenScreen together with the member that holds its closing
 * callback. Frames have to pass before the input, as the reward window doesn't react to a key that
 * comes too early.
 */
#include "core/BackKey.h"
#include "core/config/ship/ShipPartConfig.h"
#include "screens/Hud.h"
#include "screens/rewards/MultiRewardFX.h"
#include "screens/rewards/ShipPartBoosterConfirmScreen.h"
#include "screens/rewards/ShipPartBoosterFXScreen.h"
#include "ui/OpenScreen.h"

using engine::Callback;

namespace velmora::ui {
namespace {

struct Reveal : Hud {
    Reveal() {
        Show("screens/layers/Menu");
        Frame(2);
    }
    std::function<void()> Note(const char* name) {
        return [this, name] { heard += name; };
    }
    Callback<> Ended() {
        return Callback<>::Do([this] { heard += "end"; });
    }
    std::string heard;
};

TEST_F(Reveal, ThreeRewardsGoOneAfterTheOther) {
    const auto rewards = std::make_shared<MultiRewardConfig>();
    // Four rewards are added but the expected text stops at c, so the callback of the fourth is
    // never heard.
    for (const char* name : {"a ", "b ", "c ", "d "})
        rewards->AddReward(nullptr, 57, nullptr, HudPositionType::CreditsUI, false, Note(name));
    for (const char* expected : {"a b c end", "end"}) {  // the second time without rewards
        heard.clear();
        rewards->ClosedCallback = Ended();
        OpenScreen(ScreenReference<MultiRewardConfig>("screens/MultiReward"), rewards,
                   &MultiRewardConfig::ClosedCallback);
        Frame(2);
        BackKey::Press();  // too early
        Frame(8);
        EXPECT_EQ(heard, "");
        int shown = 0;
        Find("MultiReward/Rewards").ForEachInChildren<engine::Image>([&](engine::Image&) { ++shown; }, false);
        EXPECT_EQ(shown > 0, rewards->Get(0) != nullptr) << "only places with a reward show pictures";
        // No frame passes between the three presses, and still the rewards must be granted one by
        // one and in order.
        for (int i = 0; i < 3; ++i) BackKey::Press();
        Frame(15);
        EXPECT_EQ(heard, expected);
        rewards->Clear();
    }
}

TEST_F(Reveal, EachBoxIsOpenedOnceAndThenATapEndsIt) {
    const auto& wings = parts.GetByType(ShipPartType::Wing);
    const auto drawn = std::make_shared<ShipPartBoosterFXConfig>();
    for (const char* name : {"a ", "b "}) drawn->AddShipPart(*wings[0], Note(name));
    const auto open = [&] {
        drawn->CloseCallback = Ended();
        OpenScreen(ScreenReference<ShipPartBoosterFXConfig>("screens/ShipPartBoosterFX"), drawn,
                   &ShipPartBoosterFXConfig::CloseCallback);
        Frame(20);
    };
    open();
    Tap("ShipPartBoosterFX/ClickCatcher");
    Tap("1/PartBox/Box");
    Frame(5);
    // Box 2 is still closed, so this tap must not end the screen. The same tap after box 2 does.
    Tap("ShipPartBoosterFX/ClickCatcher");
    EXPECT_EQ(heard, "a ");
    Tap("2/PartBox/Box");
    Frame(5);
    Tap("ShipPartBoosterFX/ClickCatcher");
    Frame(10);
    EXPECT_EQ(heard, "a b end");

    heard.clear();
    drawn->rewards.clear();
    open();
    EXPECT_EQ(heard, "end") << "without ship parts, the screen closes at once";
}

TEST_F(Reveal, ABoosterIsConfirmedOrNot) {
    for (const bool yes : {true, false}) {
        const auto question = std::make_shared<ShipPartBoosterConfirmConfig>();
        question->Amount = 12;
        question->Cost = 250;
        question->IsScrap = yes;
        question->CloseCallback =
            Callback<bool>::Do([this](bool confirmed) { heard += confirmed ? "yes " : "no "; });
        OpenScreen(ScreenReference<ShipPartBoosterConfirmConfig>("screens/ShipPartBoosterConfirm"), question,
                   &ShipPartBoosterConfirmConfig::CloseCallback);
        Frame(5);
        EXPECT_TRUE(Shows("12") && Shows("250"));
        EXPECT_EQ(Find("Confirm/Price/Scrap").IsActive(), yes);
        if (yes) Tap("Content/Confirm");
        // After a confirmation this press must not add a "no " to the "yes ". In the second round
        // it is the press that declines.
        BackKey::Press();
        Frame(3);
    }
    EXPECT_EQ(heard, "yes no ");
}

}  // namespace
}  // namespace velmora::ui
