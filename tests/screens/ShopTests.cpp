/*
 * Plays the dark matter, booster, mineral and inventory screens through simulated taps and the
 * back key, then checks balances, item counts, running boosts, open menus and visible texts. The
 * fixture builds the menu layers once per test; a test then writes balances, sectors or items
 * straight into the game state, acts by finger and lets frames pass before it looks. Frame counts
 * matter, because some buttons ignore a tap that follows too soon on the last one. Controls are
 * addressed by path, and such a path stops matching while a button is moved elsewhere or cannot be
 * tapped.
 */
#include <algorithm>
#include <cmath>

#include "core/BackKey.h"
#include "core/Minerals.h"
#include "core/config/GlobalConfig.h"
#include "core/config/ship/ShipPartConfig.h"
#include "core/texts/GameUtil.h"
#include "engine/Log.h"
#include "engine/ui/Rectangle.h"
#include "rules/PlayerFacts.h"
#include "rules/ShopStatistics.h"
#include "screens/Hud.h"
#include "screens/inventory/InventoryConfirmBountyRushOverlay.h"
#include "screens/shops/BoosterShopScreen_old.h"
#include "screens/shops/ConfirmDimensionJumpUI.h"
#include "screens/shops/MineralChestUI.h"
#include "screens/shops/ShopHelper.h"
#include "screens/shops/ShopItemUI.h"
#include "ui/ScreenController.h"
#include "ui/ShopOpener.h"

using engine::ScreenReader;
using velmora::util::GameUtil::DoubleToFormatedString;
using enum velmora::ConsumableItemType;

namespace velmora::ui {
namespace {

/// The real shops with their real prices, used by finger from the real HUD.
struct Shops : Hud {
    // The boosts finish their start-up routine before a screen is shown, since the shop screens
    // read offers from them. The single MineralKey_1 is what the chest test spends later, so
    // changing that count breaks its expectations.
    Shops() {
        RunToEnd(boosts.InitCo());
        Statistics().progress.SetSector(90);
        Statistics().progress.SetHighestSector(90);
        Inventory().Consumables.SetItemCount(MineralKey_1, 1);
        Show("screens/layers/Menu");
        Show("screens/layers/UiFxOverlay");
        Show("shops/Shops");
        Show("hud/Hud");
        Frame(2);
    }
    void Open(const char* button) {
        Tap(button);
        Frame(3);
    }
    int Count(ConsumableItemType item) const { return wallet.GetItemCount(item); }
    // Returns a reference, so a test can set the balance directly. Such a write tells no listener;
    // where a screen has to hear of it, the test sends the wallet's notification itself.
    double& Crystals() { return Inventory().Currencies.Crystals; }
    double& DarkMatter() { return Inventory().Currencies.DarkMatter; }
    static int OpenMenus() { return ScreenController::MenuInstance()->ScreenCount(); }
    // Taps one fixed point until the effects layer has no screens left. The limit of 40 rounds,
    // 320 frames, keeps a reward that never closes from hanging the run; the caller's next check
    // fails instead.
    void TakeRewards() {
        for (int i = 0; i < 40 && ScreenController::UiFxOverlayInstance()->ScreenCount() > 0; ++i) {
            Frame(8);
            engine::Input::Current().Tap({500, 900});
        }
        Frame(4);
    }
};

// ---- the second tap ----

TEST_F(Shops, EveryWayOutPutsAnArmedButtonBack) {
    Crystals() = 1000;
    // Brings the offer to the state after its first tap, in which a second tap would buy it.
    const auto arm = [&] {
        Open("Top/Boosters");
        Tap("Tabs/Items");
        Tap("BossHunter/Buy");
    };
    arm();
    const char* home = "BossHunter/Buy";
    {
        // The recorder lives just for this block, so the message has to come from this one tap on
        // the curtain.
        const engine::LogRecorder log;
        Tap("Curtain");
        EXPECT_TRUE(log.Has("On click catcher!"));
    }
    // The reference stays in use for the whole test: the button is moved between parents, not
    // created anew. Its place and sibling index are read after it has been armed and put back
    // once, and later returns are compared with them.
    engine::Object& button = Find(home);
    const engine::vec2 place = engine::Rectangle::Of(button).OnScreen().from;
    const int order = button.SiblingIndex();

    // Each entry pairs a name for the failure trace with an action that leaves an armed button
    // without buying.
    const std::pair<const char*, std::function<void()>> ways[] = {
        {"a tap beside it", [&] { Tap("Curtain"); }},
        {"the back key", [&] { BackKey::Press(); }},
        {"a window of another size",
         [&] {
             const engine::vec2 size = engine::Canvas::ScreenSize();
             // The comma makes both calls the loop body, so a frame passes at double width and
             // another at the old size. Ending at the old size keeps the later comparison of
             // places meaningful.
             for (const engine::vec2 now : {size * engine::vec2(2, 1), size})
                 engine::Canvas::SetScreenSize(now), Frame();
         }},
        {"a shop above it", [&] { ShopOpener::Open(ShopType::DarkMatter, ""), BackKey::Press(); }},
        {"all menus are closed", [&] { ScreenController::MenuInstance()->ClearScreens(); }}};
    for (const auto& [name, leave] : ways) {
        SCOPED_TRACE(name);
        // Starts from closed menus, so that what one way out leaves behind cannot help or disturb
        // the next.
        ScreenController::MenuInstance()->ClearScreens();
        arm();
        EXPECT_FALSE(test.world.FindObject(home)) << "after the first tap the button lies on the curtain";
        leave();
        // Checked before the shop is opened again, so it is the leaving that returns the button
        // and not the reopening.
        ASSERT_TRUE(test.world.FindObject("BossHunter")->Find("Buy"));
        ScreenController::MenuInstance()->ClearScreens();
        Open("Top/Boosters");
        Tap("Tabs/Items");
        EXPECT_EQ(engine::Rectangle::Of(button).OnScreen().from, place);
        EXPECT_EQ(button.SiblingIndex(), order);
    }
    // The offer was armed six times, once up front and once for each of the five ways, and none of
    // them cost anything.
    EXPECT_EQ(Crystals(), 1000);
}

TEST_F(Shops, ADoubleTapOnTheLeapDoesNotConfirmIt) {
    // At the unlock sector the dialog does offer its jump button, so its absence after the second
    // tap comes from the delay and not from a locked leap.
    Statistics().progress.SetSector(GlobalConfig::Instance().DDrive.UnlockSector);
    ShopOpener::Open(ShopType::DarkMatter, "");
    Frame(4);
    // The point is kept, so both taps land on the same spot whatever is shown there by then.
    const auto button = ScreenReader::FindControl("Leap/Jump");
    ASSERT_TRUE(button);
    for (int tap = 0; tap < 2; ++tap) {
        engine::Input::Current().Tap(*button);
        Frame(2);
    }
    EXPECT_TRUE(test.world.FindObject("ConfirmDimensionJump"));
    // The second tap came two frames after the first and the dialog is now up, but its button
    // cannot be tapped yet. Eight more frames make it available.
    EXPECT_FALSE(ScreenReader::FindControl("Content/Jump"))
        << "a tap on the confirm button would still count as a double tap";
    Frame(8);
    EXPECT_TRUE(ScreenReader::FindControl("Content/Jump"));
}

TEST_F(Shops, ADoubleTapOnAnOfferOnlyAsks) {
    Crystals() = 1000;
    Open("Top/Boosters");
    Tap("Tabs/Items");
    Frame(4);
    const auto button = ScreenReader::FindControl("BossHunter/Buy");
    ASSERT_TRUE(button);
    // Two frames pass after each tap. That is too short for the second tap to count as a
    // confirmation, while the third comes after four more frames and buys.
    const auto tap = [&] {
        engine::Input::Current().Tap(*button);
        Frame(2);
    };
    tap(), tap();
    EXPECT_TRUE(Shows("Tap again to buy"));
    EXPECT_EQ(Crystals(), 1000);
    Frame(4);
    tap();
    EXPECT_LT(Crystals(), 1000);
}

TEST_F(Shops, ABundleIsPaidOnceAndShownAfterwards) {
    // Opening and closing the shop many times must leave nothing behind: the purchase list at the
    // end holds one entry and the context count is back at zero.
    for (int i = 0; i < 1000; ++i) {
        ShopOpener::Open(ShopType::Booster, "");
        BackKey::Press();
    }
    // The bundle costs 150, so 149 is exactly one short, and the question must name that one
    // crystal.
    Crystals() = 149;
    Open("Top/Boosters");
    Tap("Tabs/Items");
    EXPECT_TRUE(Shows("x120")) << "the bundle of scrap says how much is in it";
    Tap("BossHunter/Buy");
    Tap("Curtain/Buy");
    EXPECT_TRUE(Shows("Crystals still missing: 1.")) << ScreenReader::Describe();
    // Agreeing leads to the premium shop, and going back returns to the booster shop with the
    // items tab still open. That is why the next purchase taps the bundle without opening anything
    // first.
    Tap("YesButton");
    EXPECT_EQ(ScreenController::MenuInstance()->GetCurrentScreenId(), "PremiumShop");
    BackKey::Press();
    Frame(4);
    EXPECT_EQ(Crystals(), 149);

    Crystals() = 400;
    Tap("BossHunter/Buy");
    Tap("Curtain/Buy");
    // 400 - 150 = 250, so the price is taken once.
    EXPECT_EQ(Crystals(), 250);
    EXPECT_EQ(Count(RepairKit), 3);
    EXPECT_EQ(Count(BountyRush_x5), 2);
    EXPECT_EQ(statistics::ShopStatistics::Instance().Purchases(), std::vector<std::string>{"BossHunter"});
    // The shop stays open beneath the rewards and is gone once they have been taken.
    EXPECT_EQ(OpenMenus(), 1);
    TakeRewards();
    EXPECT_EQ(OpenMenus(), 0) << ScreenReader::Describe();
    EXPECT_EQ(TextOf("Top/Crystals/Counter/Label"), "250");
    EXPECT_EQ(statistics::ShopStatistics::Instance().ContextCount(), 0);
    Frame(4);
    // A delta time above zero shows that game time runs again after the shop and the rewards have
    // closed.
    EXPECT_GT(TimeManager::DeltaTime(), 0);
}

TEST_F(Shops, TokensThatOpenNothingArentSold) {
    Crystals() = 1000;
    // Sets every part of the given rarities, for the three part types, to its full number of
    // fragments, so that tokens of that rarity have nothing left to fill.
    const auto complete = [&](std::initializer_list<ShipPartRarity> rarities) {
        for (const ShipPartType type : {ShipPartType::Cockpit, ShipPartType::Jet, ShipPartType::Wing})
            for (const ShipPartRarity rarity : rarities)
                for (const ShipPartConfig* part : parts.GetByTypeAndRarity(type, rarity))
                    Ship().fragments.Set(part->Id, part->Modifier.MaxFragments());
    };
    complete({ShipPartRarity::Advanced, ShipPartRarity::Rare});
    Open("Top/Boosters");
    Tap("Tabs/Items");
    const auto isOffered = [&](const char* bundle) {
        return Find(bundle).Get<engine::Button>()->IsInteractable();
    };
    EXPECT_FALSE(isOffered("AdvancedToken/Buy"));
    EXPECT_FALSE(isOffered("AdvancedTokens10/Buy"));
    EXPECT_TRUE(isOffered("EliteToken/Buy"));
    EXPECT_TRUE(isOffered("Scrap/Buy"));
    EXPECT_TRUE(Find("AdvancedToken/NoUse").IsActive());
    EXPECT_FALSE(Find("EliteToken/NoUse").IsActive());

    // The items tab is left before the change and entered again after it, so the offers are worked
    // out from the new fragment counts.
    Tap("Tabs/Parts");
    complete({ShipPartRarity::Elite});
    Tap("Tabs/Items");
    EXPECT_FALSE(isOffered("EliteToken/Buy"))
        << "all elite parts are complete, so their tokens are of no use";

    // Reopens a single part, ten fragments short. A bundle of ten then just fits; with one token
    // already owned it would make eleven, while a single token makes two and is still offered.
    const ShipPartConfig& last =
        *parts.GetByTypeAndRarity(ShipPartType::Wing, ShipPartRarity::Advanced).front();
    Ship().fragments.Set(last.Id, last.Modifier.MaxFragments() - 10);
    const auto areOffered = [&] {
        Tap("Tabs/Parts");
        Tap("Tabs/Items");
        return std::pair(isOffered("AdvancedToken/Buy"), isOffered("AdvancedTokens10/Buy"));
    };
    EXPECT_EQ(areOffered(), std::pair(true, true));
    Inventory().Consumables.SetItemCount(ConsumableItemType::ShipToken_Advanced, 1);
    EXPECT_EQ(areOffered(), std::pair(true, false))
        << "10 fragments are missing and 1 token is owned, so 10 more are too many";

    // Nine owned tokens leave room for one more, since ten fragments are missing. The 1000 scrap
    // is there so that scrap is not what stops a second exchange.
    Inventory().Consumables.SetItemCount(ConsumableItemType::ShipToken_Advanced, 9);
    Inventory().Consumables.SetItemCount(ConsumableItemType::Scrap, 1000);
    Tap("Tabs/Parts");
    Tap("Scrap/Open");
    const auto exchange = ScreenReader::FindControl("Advanced/Exchange");
    ASSERT_TRUE(exchange);
    // Both fingers go down before the frame and come up before the next one, so the two taps reach
    // the button together.
    for (const int finger : {1, 2}) engine::Input::Current().PressFinger(finger, *exchange);
    Frame();
    for (const int finger : {1, 2}) engine::Input::Current().ReleaseFinger(finger, *exchange);
    Frame();
    EXPECT_EQ(Count(ShipToken_Advanced), 10) << "two fingers in one frame exchange only one token";
}

TEST_F(Shops, AQuestionBeforeAPurchaseIgnoresEarlyAnswers) {
    std::string answers;
    // Collects the answers in order as letters, so a missing, doubled or swapped answer shows up
    // in the string.
    const auto note = engine::Callback<bool>::Do([&](bool buys) { answers += buys ? 'y' : 'n'; });
    // The cast to a reference throws if the current opener is of another type, which ends the test
    // here rather than at a later call.
    auto& helper = dynamic_cast<ShopHelper&>(*ShopOpener::Current);
    helper.ShowCreditsConfirm(1234, 1200, note);
    BackKey::Press();
    EXPECT_EQ(answers, "") << "the question ignores answers in its first moment";
    Frame(4);
    // The amount is shortened, 1234 to 1.23K, while the price of 1200 is written out. The boost
    // question below shortens the same price to 1.20K.
    EXPECT_TRUE(Shows("x1.23K") && Shows("1200")) << ScreenReader::Describe();
    Tap("Buy");
    // The question closed with the answer, so nothing is left to take the back key.
    EXPECT_FALSE(BackKey::Press());
    helper.ShowDMBoostConfirm("Thick skin", nullptr, "+20% hull", 1200, note);
    Frame(4);
    EXPECT_TRUE(Shows("1.20K")) << ScreenReader::Describe();
    BackKey::Press();
    EXPECT_EQ(answers, "yn");
}

TEST_F(Shops, AnAnswerThatCostsCrystalsNeedsThem) {
    std::string answers;
    // The callback must stay silent while the price cannot be paid. Refusing to get more crystals
    // closes just that second question, and the first one remains open for another try.
    const auto question = std::make_shared<YesNoWarningConfig>();
    question->Price = 25;
    question->ClosedCallback = engine::Callback<bool>::Do([&](bool yes) { answers += yes ? 'y' : 'n'; });
    OpenScreen(ScreenReference<YesNoWarningConfig>("overlays/NotEnoughEnergy"), question,
               &YesNoWarningConfig::ClosedCallback, {.IsOverlay = true});
    Frame(4);
    Tap("YesButton");
    EXPECT_TRUE(Shows("Crystals still missing: 25.")) << ScreenReader::Describe();
    Crystals() = 25;
    Tap("NoButton");
    EXPECT_EQ(answers, "");
    Tap("YesButton");
    EXPECT_EQ(answers, "y");
}

// ---- dark matter ----

TEST_F(Shops, AnOfferCanBeTakenOnceAndMakesRoomForTheNext) {
    // A copy of the entry behind the slot named Second, which is index 1. It has to outlive the
    // purchase, because the list then holds another offer in that place.
    const auto first = boosts.GetShopList()[1];
    DarkMatter() = 100;
    Open("Top/DarkMatterShop");
    EXPECT_EQ(TextOf("Second/Buy/Price/Label"), DoubleToFormatedString(first.Cost()));
    // The position is read once, so the later taps hit the same spot even after the bought offer
    // has been replaced.
    const auto button = *ScreenReader::FindControl("Second/Buy");
    for (int tap = 0; tap < 4; ++tap) {
        engine::Input::Current().Tap(button);
        Frame(2, 0.0625f);
    }
    EXPECT_EQ(DarkMatter(), 100 - first.Cost())
        << "repeated taps don't buy the offer that replaces the bought one";
    Frame(8);
    EXPECT_TRUE(ScreenReader::FindControl("Second/Buy"));
    EXPECT_EQ(boosts.GetPermanentBoostCount(first.Type, false), 1);
    const auto next = boosts.GetShopList()[1];
    EXPECT_NE(next, first);

    // One less than the price locks the button, and the exact price unlocks it and leaves zero.
    // The balance is written directly, so the wallet's notifications are sent by hand for the shop
    // to follow.
    DarkMatter() = next.Cost() - 1;
    wallet.NotifyDarkMatterDecreased();
    Frame();
    EXPECT_FALSE(ScreenReader::FindControl("Second/Buy"));
    DarkMatter() += 1;
    wallet.NotifyDarkMatterIncreased(1);
    Frame();
    Tap("Second/Buy");
    EXPECT_EQ(DarkMatter(), 0);
}

/// Several slots may hold levels of one boost.
TEST_F(Shops, EveryLevelHasItsOwnPriceWhicheverSlotIsTapped) {
    DarkMatter() = 10000;
    Open("Top/DarkMatterShop");
    bool hadToWait = false;
    for (int purchase = 0; purchase < 12; ++purchase) {
        // The offers are copied before the tap, because the purchase changes the list and the
        // bought entry must still be found afterwards.
        const auto before = boosts.GetShopList();
        const double money = DarkMatter();
        ASSERT_EQ(before.size(), BoostManager::kShopSlots);
        // Tries the slots from last to first and buys from the first one that can be tapped. Slots
        // passed over on the way set hadToWait, which the end of the test requires to have
        // happened.
        for (const char* slot : {"Sixth", "Fifth", "Fourth", "Third", "Second", "First"}) {
            const std::string button = std::string(slot) + "/Buy";
            if (!ScreenReader::FindControl(button)) {
                hadToWait = true;
                continue;
            }
            Tap(button.c_str());
            break;
        }
        // The bought offer is the one whose level number equals the number of boosts now owned. If
        // levels 3 and 4 of a boost are listed and the count rises from 2 to 3, it is the entry
        // for level 3, and its cost must match the money spent.
        const auto bought = std::ranges::find_if(before, [&](const PermanentBoostShopEntry& offer) {
            return boosts.GetPermanentBoostCount(offer.Type, false) == offer.CountingNumber;
        });
        ASSERT_NE(bought, before.end());
        EXPECT_NEAR(money - DarkMatter(), bought->Cost(), 1e-6);
        Frame(8);
    }
    EXPECT_TRUE(hadToWait);
}

TEST_F(Shops, TheGunIsMadeNoFasterThanItCanShoot) {
    const PlayerFacts facts;
    Statistics().progress.Dimension = 4;
    const auto isOffered = [&](int level) {
        for (const BoostType type :
             {BoostType::WeaponDamageInc, BoostType::MissileDamageInc, BoostType::MachineGunDamageInc,
              BoostType::AbilityValueInc, BoostType::HullInc, BoostType::CreditsDropInc,
              BoostType::DarkMatterDropInc})
            Ship().boosts.SetPermanentBoost(type, 1000);
        Ship().boosts.SetPermanentBoost(BoostType::MachineGunSpeedInc, level);
        // Drops the offers made earlier, so the next list is built from the levels just set.
        boosts.ClearShopList();
        return std::ranges::count(boosts.GetShopList(), BoostType::MachineGunSpeedInc,
                                  &PermanentBoostShopEntry::Type) > 0;
    };
    // With 99 levels the hundredth is still for sale; from 100 on the boost must be missing from
    // the list.
    EXPECT_TRUE(isOffered(99));
    EXPECT_FALSE(isOffered(100));
    EXPECT_FALSE(isOffered(130)) << "130 levels were bought when the limit was higher";
}

TEST_F(Shops, TheLeapSaysWhatItBringsAndWaitsForItsSector) {
    Inventory().Currencies.CollectedDarkMatter = 1000;
    const int opens = GlobalConfig::Instance().DDrive.UnlockSector;
    // Runs once just below the unlock sector and once at it. The dialog opens both times, but
    // below it a sentence naming the sector takes the place of the jump button.
    for (const int sector : {opens - 1, opens}) {
        Statistics().progress.SetSector(sector);
        const auto jump = DimensionJumpOffer::Now();
        EXPECT_EQ(jump.MissileStormAmount, 1) << "the first leap always brings one missile storm";
        EXPECT_GT(jump.NextSector, sector);
        EXPECT_GT(jump.NextBonus, jump.CurrentBonus);
        ShopOpener::Open(ShopType::DarkMatter, "");
        Frame(4);
        Tap("Leap/Jump");
        Frame(8);
        EXPECT_EQ(TextOf("Prize/DarkMatter/Label"), DoubleToFormatedString(jump.DarkMatterAmount));
        // Placeholders in texts are written like ##1##, so a leftover ## means that a value was
        // not filled in.
        EXPECT_FALSE(Shows("##")) << ScreenReader::Describe();
        EXPECT_EQ(ScreenReader::FindControl("Content/Jump").has_value(), sector == opens);
        EXPECT_EQ(Shows("The leap opens in sector " + std::to_string(opens)), sector != opens);
        // The first press closes the dialog and leaves the shop as the one open menu; the second
        // closes the shop before the next round.
        BackKey::Press();
        EXPECT_EQ(OpenMenus(), 1);
        BackKey::Press();
    }
    Statistics().progress.Dimension = 2;
    // Far beyond the last step there is nothing more to reach: the next sector equals the current
    // one, the bonus stays the same, and the gain is the collected 1000 times that bonus.
    Statistics().progress.SetSector(100000);
    const auto farthest = DimensionJumpOffer::Now();
    EXPECT_GT(farthest.MissileStormAmount, 1);
    EXPECT_EQ(farthest.NextSector, 100000);
    EXPECT_EQ(farthest.NextBonus, farthest.CurrentBonus);
    EXPECT_EQ(farthest.DarkMatterAmount, 1000 * farthest.CurrentBonus);

    Statistics().progress.SetSector(1);
    // Walks from step to step by jumping to the next sector until it no longer lies ahead. A bonus
    // of 1.3 passes the check, whereas 1.25 would round to 1.3 and fail.
    for (auto jump = DimensionJumpOffer::Now(); jump.NextSector > jump.CurrentSector;
         jump = DimensionJumpOffer::Now()) {
        EXPECT_DOUBLE_EQ(jump.NextBonus, std::round(jump.NextBonus * 10) / 10)
            << "the screen shows the bonus with one decimal";
        Statistics().progress.SetSector(jump.NextSector);
    }
}

// ---- minerals ----

TEST(MineralSplit, EveryPartHasItsShare) {
    // A single mineral cannot be divided, so one kind gets it and the sum still holds.
    EXPECT_EQ(SplitMinerals(1, 7), (std::array<int, 3>{0, 1, 0}));
    for (int seed = 0; seed < 500; ++seed) {
        const auto [radogen, gradon, berium] = SplitMinerals(1000, seed);
        // Radogen takes 20 to 50 percent of the total and berium 40 to 60 percent of what remains,
        // with one unit of slack for rounding. With 300 radogen, 700 remain and berium must lie
        // between 279 and 421; gradon is the remainder.
        EXPECT_EQ(radogen + gradon + berium, 1000);
        EXPECT_TRUE(radogen >= 200 && radogen <= 500) << radogen;
        const int rest = 1000 - radogen;
        EXPECT_TRUE(berium >= 0.4 * rest - 1 && berium <= 0.6 * rest + 1) << berium;
    }
}

TEST_F(Shops, AChestTakesItsKeysAndGivesAllItsMinerals) {
    wallet.NotifyInventoryChanged();
    Open("Top/Minerals");
    Tap("Shards/Open");
    EXPECT_TRUE(Shows("You need 2 more")) << ScreenReader::Describe();
    Tap("NoButton");
    Tap("Dust/Open");
    Tap("Curtain/Open");
    EXPECT_EQ(Count(MineralKey_1), 0);
    // The split between the three kinds may vary, so the sum of 24 is checked rather than single
    // counts.
    EXPECT_EQ(Count(Radogen_Dust) + Count(Gradon_Dust) + Count(Berium_Dust), 24);
    EXPECT_EQ(Count(Radogen_Shard), 0);
    // The number of taps to the summary is not fixed, so this taps until the Take button shows,
    // nine times at most. The step expression comes after each tap and gives the animation 30
    // frames.
    for (int taps = 0; taps < 9 && !Shows("Take"); ++taps, Frame(30)) Tap("ChestReward/ClickCatcher");
    Tap("ChestRewardSummary/Window/Take");
    Frame(10);
    EXPECT_EQ(OpenMenus(), 1) << "the mineral shop stays open for more chests";
}

// ---- the inventory ----

TEST_F(Shops, ABoosterIsUsedFromTheInventory) {
    Inventory().Consumables.SetItemCount(Credits_x2_4h, 2);
    const auto left = [&] { return boosts.GetRemainingTime(TemporaryBoostType::Credits_x2); };
    Open("Hud/Inventory");
    Tap("Credits/Use");
    BackKey::Press();
    EXPECT_EQ(OpenMenus(), 1) << "cancelling the question keeps the inventory open";
    for (int used = 1; used <= 2; ++used) {
        Tap("Credits/Use");
        Tap("Second/Use");
        EXPECT_EQ(Count(Credits_x2_4h), 2 - used);
        // Four hours are 14400 seconds, so the second booster brings the total to 28800. The
        // tolerance of 60 covers the time that passes while the test taps.
        EXPECT_NEAR(left(), used * 4 * 3600, 60) << "each booster adds four hours";
        EXPECT_EQ(OpenMenus(), 0);
        // Using a booster closes the inventory, so it is opened again for the next round and for
        // the tap below.
        Open("Hud/Inventory");
    }
    // Both boosters are used up by now, so the same button asks a question instead, and yes opens
    // the booster shop on top of the inventory.
    Tap("Credits/Use");
    Tap("YesButton");
    EXPECT_EQ(ScreenController::MenuInstance()->GetCurrentScreenId(), "BoosterShop");
    BackKey::Press();
    EXPECT_EQ(ScreenController::MenuInstance()->GetCurrentScreenId(), "Inventory");
    BackKey::Press();
    Frame(4);

    for (const auto& [panel, item] : {std::pair{"Damage/Use", MG_Damage_x2_20min},
                                      {"HyperDrive/Use", HyperDrive_30sec},
                                      {"BountyRush/Use", BountyRush_x5}}) {
        SCOPED_TRACE(panel);
        Inventory().Consumables.SetItemCount(item, 1);
        Open("Hud/Inventory");
        EXPECT_FALSE(Shows("##")) << ScreenReader::Describe();
        Tap(panel);
        Tap("First/Use");
        EXPECT_EQ(Count(item), 0);
        EXPECT_EQ(OpenMenus(), 0);
    }
    for (const TemporaryBoostType running : {TemporaryBoostType::MGDamage_x2, TemporaryBoostType::HyperDrive})
        EXPECT_GT(boosts.GetRemainingTime(running), 0);
    // This item is counted in rushes and not in time: one BountyRush_x5 adds five.
    EXPECT_EQ(Ship().boosts.BountyRushCount, 5);
}

TEST_F(Shops, ABannerCountsDownToTheEndOfItsSale) {
    const auto banner = AuthorTemplate("Sale", R"({
        "Canvas": { "Order": 90 },
        "TimedShopPromo": { "Button": "Go", "Timer": "Left", "Timing": { "Start": "2026-03-01", "End": "2026-03-04" } },
        "Go": { "at": "center 0 0 400 200", "Button": {}, "TutorialAwareButton": {} },
        "Left": { "Text": {}, "LocalizableText": {} } })");
    engine::Object& left = *banner->Instantiate().Find("Left");
    // The four placeholders receive days, hours, minutes and seconds.
    left.Get<LocalizableText>()->LocalizedText = {"left", {"##1##d ##2##:##3##:##4##"}};
    const auto textAt = [&](const engine::DateTime& time) {
        test.platform.clock.SetUtc(time);
        Frame();
        return left.Get<engine::Text>()->GetText();
    };
    // From noon on 2 March to the end at midnight are 36 hours; after one frame the label reads a
    // second less, 1d 11:59:59.
    EXPECT_EQ(textAt(engine::DateTime::FromDate(2026, 3, 2, 12)), "1d 11:59:59");
    EXPECT_EQ(textAt(engine::DateTime::FromDate(2026, 3, 3, 23)), "0d 00:59:59");
    EXPECT_EQ(textAt(engine::DateTime::FromDate(2026, 3, 5)), "0d 00:59:59")
        << "after the end of the sale the timer stands still";
    Tap("Sale/Go");
    EXPECT_EQ(ScreenController::MenuInstance()->GetCurrentScreenId(), "BoosterShop");
}

TEST_F(Shops, TheScrapExchangeLiesAboveTheShop) {
    Inventory().Consumables.SetItemCount(Scrap, 30);
    Open("Top/Boosters");
    Tap("Scrap/Open");
    const ScreenController& menus = *ScreenController::MenuInstance();
    // The exchange counts as an overlay and not as a menu of its own, so the booster shop is the
    // current screen again as soon as it closes.
    EXPECT_EQ(menus.OverlayCount(), 1);
    // The reference is valid while the exchange is open, so both states are read before the window
    // is closed.
    const Highlight& flash = *Find("Repair/Exchange/Highlight").Get<Highlight>();
    Tap("Repair/Exchange");
    EXPECT_TRUE(flash.State());
    Frame(16);
    EXPECT_FALSE(flash.State()) << "the button flashes only once";
    Tap("ScrapConverter/Window/CloseButton");
    EXPECT_EQ(menus.OverlayCount(), 0);
    EXPECT_EQ(menus.GetCurrentScreenId(), "BoosterShop");
}

TEST_F(Shops, AShopItemReportsATapOnItsButton) {
    test.Author("kit.json", R"({ "type": "ShopItemConfig", "ItemType": "MedKit", "Currency": "Crystals",
        "CurrencyAmount": 25 })");
    const auto source =
        AuthorTemplate("priced", R"({ "Canvas": { "Order": 90 }, "ShopItemUI": { "Config": "kit",
        "BuyButton": "Buy", "CurrencyAmount": "Price" },
        "Buy": { "at": "center 0 0 400 200", "Button": {}, "TutorialAwareButton": {} }, "Price": { "Text": {} } })");
    auto& shown = *source->Instantiate().Get<ShopItemUI>();
    // Sums the prices instead of setting a flag, so a tap reported twice would give 50.
    int wanted = 0;
    shown.ItemBuyed += engine::Callback<const ShopItemConfig&>::Do(
        [&](const ShopItemConfig& config) { wanted += config.CurrencyAmount; });
    // One crystal below the price the button cannot be tapped; with exactly 25 it can. No
    // notification is sent here, and two frames are enough for the item to notice the new balance.
    Crystals() = 24;
    Frame(2);
    EXPECT_FALSE(ScreenReader::FindControl("priced/Buy"));
    Crystals() = 25;
    Frame(2);
    Tap("priced/Buy");
    EXPECT_EQ(wanted, 25);
}

TEST_F(Shops, ABountyRushBeginsWithAnItemOrForCrystals) {
    std::string answers;
    // The first round uses items and is cancelled with the back key, the second costs crystals and
    // is bought, hence the answers n and then y.
    for (const bool forCrystals : {false, true}) {
        const auto question = std::make_shared<InventoryConfirmBountyRushConfig>();
        question->CrystalMode = forCrystals;
        question->Cost = forCrystals ? 40 : 2;
        question->CloseCallback = engine::Callback<bool>::Do([&](bool yes) { answers += yes ? 'y' : 'n'; });
        OpenScreen(ScreenReference<InventoryConfirmBountyRushConfig>("overlays/ConfirmBountyRush"), question,
                   &InventoryConfirmBountyRushConfig::CloseCallback);
        Frame(4);
        EXPECT_TRUE(Shows(forCrystals ? "40" : "2")) << ScreenReader::Describe();
        EXPECT_EQ(ScreenReader::FindControl("Content/Buy").has_value(), forCrystals);
        // Both branches of the conditional need the same type, so the result of the back key is
        // cast to void.
        forCrystals ? Tap("Content/Buy") : static_cast<void>(BackKey::Press());
        Frame(4);
    }
    EXPECT_EQ(answers, "ny");
}

TEST_F(Shops, TheOldBoosterWindowStaysWhileTheTutorialWantsIt) {
    const auto source = AuthorTemplate("old", R"({ "at": "fill", "Prefetchable": { "Id": "BoostersOld" },
        "BoosterShopScreen_old": { "ClickCatcher": "Beside" }, "Beside": { "at": "fill", "Button": {} } })");
    int ended = 0;
    const auto config = std::make_shared<BoosterShopScreen_old::Config>();
    config->EndedCallback = engine::Callback<>::Do([&] { ++ended; });
    ScreenController::MenuInstance()->PushScreen(source, config);
    Frame(4);
    // With buttons blocked, neither the tap beside the window nor the back key may close it. The
    // key still reports true, so the window takes it rather than passing it on.
    tutorial.BlockButtons();
    Tap("old/Beside");
    EXPECT_TRUE(BackKey::Press());
    EXPECT_EQ(ended, 0);
    // The permission names the field ClickCatcher, not the object Beside that fills it. The tap
    // then closes the window, and the back key after it must not end it a second time.
    tutorial.AllowBlockedButton("ClickCatcher");
    Tap("old/Beside");
    BackKey::Press();
    EXPECT_EQ(ended, 1);
}

}  // namespace
}  // namespace velmora::ui
