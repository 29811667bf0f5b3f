/*
 * Plays the sequence of reward cards on the overlay layer and checks what is taken, when, and
 * which card states are announced. The callbacks attached to gains write into taken, and the state
 * events from the EventBus write into cards. A test fills gains, calls Open, lets UntilCardWaits
 * run until the card is in its loop state and takes it with the back key, while TakeAll repeats
 * this until the closing callback has written "end". Taken empties its string, so a check sees
 * just what came since the last one.
 */
#include "core/BackKey.h"
#include "core/config/ship/ShipPartConfig.h"
#include "core/events/EventBus.h"
#include "core/events/GameEvents.h"
#include "core/pools/PooledObjectManager.h"
#include "screens/Hud.h"
#include "screens/hud/HudParticle.h"
#include "screens/rewards/RewardCard.h"
#include "ui/OpenScreen.h"

using engine::Callback;
using Kind = velmora::PremiumRewardConfig::AnimOrder;
using Intro = velmora::PremiumRewardConfig::IntroType;

namespace velmora::ui {
namespace {

struct RewardSequence : Hud {
    RewardSequence() {
        Show("screens/layers/UiFxOverlay");
        Show("hud/Hud");
        Show("hud/IconLayer");
        Frame(2);
        EventBus::Instance().Register<eventbus::RewardStateEvent>(onCard);
    }
    // The callback captures this and the bus is a singleton that outlives the fixture, so it has
    // to be unregistered here.
    ~RewardSequence() override { EventBus::Instance().Unregister<eventbus::RewardStateEvent>(onCard); }

    PremiumRewardConfig::Action Note(std::string name) {
        return [this, name] { taken += name + " "; };
    }
    // Sets the closing callback anew, so a test can refill gains and open the sequence several
    // times.
    void Open() {
        gains->EndedCallback = Callback<>::Do([this] { taken += "end"; });
        OpenScreen(ScreenReference<PremiumRewardConfig>("screens/Rewards"), gains,
                   &PremiumRewardConfig::EndedCallback, {ScreenType::UI_FX_Overlay, false, false});
    }
    const RewardCard* Card() { return test.world.Find<RewardCard>(); }
    // Gives up after 50 frames, so a card that never comes ends in a failure and not in an endless
    // loop.
    void UntilCardWaits() {
        for (int i = 0; i < 50 && !(Card() && Card()->State() == LoopingFXState::Loop); ++i) Frame();
        ASSERT_TRUE(Card()) << "no card came";
    }
    /// Takes all rewards with the back key, which does what a tap does.
    void TakeAll() {
        // Stops at the first "end", so an "end" from an earlier round must have been fetched with
        // Taken before, or no card would be taken. The limit of 1000 frames ends a sequence that
        // hangs.
        for (int i = 0; i < 1000 && !taken.ends_with("end"); ++i) {
            if (Card() && Card()->State() == LoopingFXState::Loop) BackKey::Press();
            Frame();
        }
    }
    std::string Taken() { return std::exchange(taken, {}); }

    std::shared_ptr<PremiumRewardConfig> gains = std::make_shared<PremiumRewardConfig>();
    std::string taken;
    std::string cards;
    Callback<const eventbus::RewardStateEvent&> onCard = Callback<const eventbus::RewardStateEvent&>::Do(
        [this](const eventbus::RewardStateEvent& card) { cards += std::to_string(int(card.State)) + " "; });
};

TEST_F(RewardSequence, CardsComeInTheOrderOfTheirKinds) {
    const auto& wings = parts.GetByType(ShipPartType::Wing);
    // The rewards are added in another order than the one expected below, which puts crystals
    // before ship parts and credits after them. Two rewards of one kind keep the order in which
    // they were added, so "second" comes before "first".
    gains->SetCredits(5, Note("credits"));
    gains->SetShipPart(*wings[1], 1, Note("second"));
    gains->SetShipPart(*wings[0], 1, Note("first"));
    gains->SetCrystals(5, Note("crystals"));
    using enum PermanentPremiumBoostType;
    for (const auto doubler : {ChristmasEPDoubler2017, DamageDoubler, CreditsDoubler})
        gains->Add(Reward{doubler});
    gains->AddTransaction(Note("more"));
    Counter doublers(boosts.BoostsUpdated);
    Open();
    TakeAll();
    EXPECT_EQ(doublers.Take(), 3) << "each doubler works as soon as it is taken";
    EXPECT_EQ(Taken(), "crystals second first credits more end");
    // The numbers rise with the kind of card, and the two wings share the 9. The 23 also comes in
    // the test without rewards, so it belongs to the end of the sequence and not to a reward.
    EXPECT_EQ(cards, "0 9 9 13 14 15 16 23 ");
    EXPECT_EQ(ScreenController::UiFxOverlayInstance()->ScreenCount(), 0);
}

TEST_F(RewardSequence, WithoutRewardsItEndsAtOnce) {
    // A transaction has no card of its own: its callback runs at the end, without a tap.
    gains->AddTransaction(Note("more"));
    Open();
    Frame(40);
    EXPECT_EQ(Taken(), "more end");
    EXPECT_EQ(cards, "23 ");
}

TEST_F(RewardSequence, EveryKindHasItsCardAndEveryOccasionItsScenery) {
    for (int intro = 0; intro <= 6; ++intro) {  // there is no seventh occasion
        *gains = {};
        gains->Intro = static_cast<Intro>(intro);
        for (int kind = 0; kind < int(Kind::Done); ++kind) gains->Add(Kind(kind), 2, Note("x"));
        Open();
        TakeAll();
        std::string all;
        for (int kind = 0; kind < int(Kind::Done); ++kind) all += "x ";
        EXPECT_EQ(Taken(), all + "end") << intro;
    }
    // After seven rounds each pool holds a single object, so the cards were given back and used
    // again instead of being made anew.
    for (const char* pool : {"RewardIntroGenericReward", "RewardCardCredits"})
        EXPECT_EQ(PooledObjectManager::Instance().FindPool(pool)->PooledCount(), 1);
}

TEST_F(RewardSequence, AHurriedCardIsTakenOnceAndTheNextWaitsAgain) {
    for (int i = 0; i < 3; ++i) gains->SetCrystals(5, Note("x"));
    Open();
    while (!Card()) Frame(1, 1 / 64.0f);
    // The small steps above catch the card as soon as it exists, before it waits. Both presses
    // fall into the same frame, yet just one "x " may come of them.
    BackKey::Press();
    BackKey::Press();
    Frame(4);
    EXPECT_EQ(Taken(), "x ");
    UntilCardWaits();
    Frame(200);
    EXPECT_EQ(Taken(), "") << "the next card waits for a tap, however long";
    BackKey::Press();
    Frame(200);
    EXPECT_EQ(Taken(), "x ") << "so does the hurried card when it comes back from its pool";
    TakeAll();
    EXPECT_EQ(Taken(), "x end");
}

TEST_F(RewardSequence, TheTutorialDecidesWhenACardIsTaken) {
    gains->SetCrystals(5, Note("x"));
    Open();
    UntilCardWaits();
    // The back key obeys the tutorial's lock like a button: it does nothing until the name of the
    // click catcher is allowed.
    tutorial.BlockButtons();
    BackKey::Press();
    Frame();
    EXPECT_EQ(Taken(), "");
    tutorial.AllowBlockedButton("CLICK_CATCHER");
    TakeAll();
    EXPECT_EQ(Taken(), "x end");
}

TEST_F(RewardSequence, AfterABossTheShipFliesOnByItself) {
    for (const bool fast : {false, true}) {
        *gains = {};
        gains->Intro = Intro::BossDefeated;
        gains->fastMode = fast;
        gains->SetCredits(5, Note("x"));
        Open();
        UntilCardWaits();
        // No key is pressed here. With frames of an eighth of a second, the card is taken by
        // itself about 5 seconds after it starts to wait, between frames 39 and 42, and in fast
        // mode between frames 3 and 6.
        Frame(fast ? 3 : 39);
        EXPECT_EQ(Taken(), "");
        Frame(3);
        EXPECT_EQ(Taken(), "x ");
        TakeAll();
        EXPECT_EQ(Taken(), "end");
    }
}

TEST_F(RewardSequence, WhatIsClearedAwayLeavesNothingBehind) {
    gains->SetCredits(5, Note("old"));
    Open();
    UntilCardWaits();
    // The card is cleared away while it waits, so its reward callback must not run any more.
    ScreenController::UiFxOverlayInstance()->ClearScreens();
    Frame(2);
    EXPECT_FALSE(Card());
    EXPECT_FALSE(BackKey::Press());
    *gains = {};
    gains->SetCredits(5, Note("new"));
    Open();
    TakeAll();
    // Nothing has emptied taken since the clearing, so this also shows that neither "old" nor an
    // early "end" was written.
    EXPECT_EQ(Taken(), "new end");
}

TEST_F(RewardSequence, TheCounterRisesWhenItsCardIsTaken) {
    Inventory().Currencies.Crystals = 500;  // booked before
    // The counter leaves out what its card still holds: 500 owned less 500 on the card shows 0.
    // Taking the card sends off particles, and the label reaches 500 some frames later.
    gains->Add(Reward{Currency::Crystals, 500});
    Open();
    UntilCardWaits();
    const auto* counter = Find("Top/Crystals/Counter/Label").Get<engine::Text>();
    EXPECT_EQ(counter->GetText(), "0");
    BackKey::Press();
    Frame(2);
    EXPECT_TRUE(test.world.Find<HudParticle>());
    Frame(20);
    EXPECT_EQ(counter->GetText(), "500");
}

/// The rarest wing's tiers take 1, 2, 2, 3, 4 and 6 fragments.
TEST_F(RewardSequence, FragmentsLightUpTheStarsThatTheyReach) {
    const ShipPartConfig& part =
        *parts.GetByTypeAndRarity(ShipPartType::Wing, ShipPartRarity::Unique).front();
    const int all = part.Modifier.MaxFragments();
    // With 1 + 3 = 4 fragments, the tiers of 1 and 2 are full and 1 of the next 2 is left, hence
    // two stars and "1 / 2". A total that just completes a tier shows that tier as full, like "1 /
    // 1" and "6 / 6". "Max" stands for a total beyond the 18 fragments of all tiers.
    const struct {
        int before, won;
        size_t stars;
        std::string bar;
    } cases[] = {{0, 1, 1, "1 / 1"},
                 {1, 3, 2, "1 / 2"},
                 {0, all, 6, "6 / 6"},
                 {all, 3, 6, "Max"},
                 {1, all + 9, 6, "Max"}};
    for (const auto& each : cases) {
        SCOPED_TRACE(testing::Message() << each.before << " and " << each.won);
        ship.OverrideFragments(part.Id, 5);  // of a friend's ship, which flies just now
        Ship().fragments = {};
        // The won fragments are booked before the card opens, as in the game's own inventory, so
        // the card has to work from the total. The 5 fragments set above must not count.
        Ship().fragments.Add(part.Id, each.before + each.won);
        *gains = {};
        gains->SetShipPart(part, each.won, Note("x"));
        Open();
        if (const auto* icon = test.world.FindObject("RewardCardShipPart/Content/Icon")) {
            EXPECT_TRUE(!icon->IsActive() || icon->Get<engine::Image>()->GetSprite())
                << "an icon without a picture would be a white square";
        }
        UntilCardWaits();
        EXPECT_TRUE(Find("ShipPart/Content/Icon").IsActive());
        // The bar and the stars need time to fill up, so they are read only after these frames and
        // before the card is taken.
        Frame(60);
        EXPECT_TRUE(Shows(each.bar)) << engine::ScreenReader::Describe();
        size_t stars = 0;
        for (int i = 1; i <= 6; ++i)
            stars += Find(("Stars/" + std::to_string(i) + "/Fill").c_str()).IsActive();
        EXPECT_EQ(stars, each.stars);
        TakeAll();
        EXPECT_EQ(Taken(), "x end");
    }
}

}  // namespace
}  // namespace velmora::ui
