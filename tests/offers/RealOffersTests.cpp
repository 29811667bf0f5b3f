// The game's own offers, in the game itself.

#include "actions/PremiumPurchaseTransactions.h"
#include "boot/StartedGame.h"
#include "core/config/GlobalConfig.h"
#include "core/config/ship/ShipPartConfig.h"
#include "core/config/shop/DesktopStoreConfig.h"
#include "core/config/shop/PremiumShopItemConfig.h"
#include "core/config/shop/PromotionConfig.h"
#include "engine/ui/ScreenReader.h"
#include "gamedb/model/Inventory.h"
#include "gamedb/model/ShipData.h"
#include "rules/PremiumShopConfigManager.h"
#include "rules/PremiumShopManager.h"
#include "rules/PromotionManager.h"
#include "screens/StoreQuestion.h"
#include "ui/ToggleButton.h"

namespace velmora {
namespace {

using engine::TimeSpan;

// Runs the whole game with a desktop store whose window the test answers by clicks and keys. The
// store and its window become current before ConsentAndPlay, so the game that starts there finds
// both in place.
struct RealOffers : StartedGame {
    RealOffers() {
        PurchaseService::Current = &store;
        StoreWindow::Current = &questions;
        world.Add(store);
        ConsentAndPlay();
    }

    /// How many promotions run. The event's bundle for crystals isn't counted, as it comes with the event's
    /// pack.
    static size_t Running() {
        const PromotionManager& promotions = PromotionManager::Instance();
        // The comparison counts as 1 or 0, so three active promotions with the event's bundle
        // among them give 2.
        return promotions.ActivePromotions().size() -
               (promotions.GetPromotionState("EventSupplies") != nullptr);
    }

    static std::shared_ptr<PremiumShopItemConfig> PartsPack() {
        return PremiumShopConfigManager::Instance().GetPremiumShopItemById("PartsPack");
    }
    /// Gives the player all fragments of the part, but for `missing`.
    void Complete(const ShipPartConfig& part, int missing = 0) {
        // With `missing` equal to the amount in a pack, the pack just fits. With one less, one of
        // its fragments would be left over.
        Ship().fragments.Set(part.Id, part.Modifier.MaxFragments() - missing);
    }

    ui::StoreQuestions questions;
    // The store gets a function instead of a finished list, so the config is loaded when the store
    // asks for its products.
    DesktopStore store{
        [] { return engine::Assets::Load<DesktopStoreConfig>("Config/DesktopStore")->Shelf(); }};
};

TEST_F(RealOffers, AllOfThemCanBeBought) {
    PremiumShopManager& shop = PremiumShopManager::Instance();
    // A purchase made before the store has opened fails as unavailable, so the test waits here
    // first.
    Until([&] { return shop.IsInitialized(); });
    int bought = 0;
    shop.PurchaseSucceeded += engine::Callback<const PremiumShopItemConfig&>::Do(
        &store, [&](const PremiumShopItemConfig&) { ++bought; });
    int expected = 0;
    for (const auto& item : PremiumShopConfigManager::Instance().ShopItems()) {
        SCOPED_TRACE(item->Id);
        ASSERT_TRUE(shop.GetStoreProduct(*item));
        shop.Purchase(*item);
        Click("Buy");
        ++expected;
        // The next purchase would fail while the store's window is still open, so each item has to
        // be delivered before the next one is asked for.
        Until([&] { return bought == expected; });
    }
    // The saved game must agree with the events: one booked purchase for each item on sale.
    EXPECT_EQ(database.Statistics().shop.GetPremiumPurchaseCount(), expected);
    EXPECT_GT(database.Inventory().Currencies.DarkMatter, 0);
}

TEST_F(RealOffers, ThePlayerCanSayNo) {
    PremiumShopManager& shop = PremiumShopManager::Instance();
    Until([&] { return shop.IsInitialized(); });
    std::string reasons;
    // Each failure adds the number of its reason as one digit, so the string keeps both the
    // reasons and their order.
    shop.PurchaseFailed += engine::Callback<PurchaseFailureReason>::Do(
        &store, [&](PurchaseFailureReason reason) { reasons += std::to_string(static_cast<int>(reason)); });
    const auto& item = *PremiumShopConfigManager::Instance().ShopItems().front();
    const auto closed = [&] { return !world.FindObject("Store"); };
    const auto buyButton = [] { return engine::ScreenReader::FindControl("Content/Buy"); };
    shop.Purchase(item);
    Until(buyButton);
    // The place is read while the button can be found, because it is needed again after the window
    // has closed.
    const engine::vec2 price = *buyButton();
    Click("CloseButton");
    Until(closed);
    engine::Input::Current().Tap(price);
    // Two frames let the tap be handled before the store is opened again.
    Frames(2);
    shop.Purchase(item);
    // After eight frames the window is there but its buy button can't be found yet. That short
    // delay is what swallows a hasty second tap.
    Frames(8);
    EXPECT_TRUE(!closed() && !buyButton())
        << "the buy button ignores the second half of a double tap on a price";
    Until(buyButton);
    Press(&engine::Input::PressBack);
    Until(closed);
    EXPECT_EQ(State(), LifecycleState::Level);
    EXPECT_FALSE(world.FindObject("ExitGameScreen")) << "the back key only closes the store";
    shop.Purchase(item);
    Click("Card");
    Click("Buy");
    // The answer to the declined card takes a while, so the string is compared only when all three
    // digits are in.
    Until([&] { return reasons.size() == 3; });
    // The close button and the back key both give 4, a cancelled purchase, and the declined card
    // gives 5.
    EXPECT_EQ(reasons, "445");
}

TEST_F(RealOffers, PromotionsComeAndGoThroughAYear) {
    PromotionManager& promotions = PromotionManager::Instance();
    // Progress is set before the first check, because promotions start only from a certain sector
    // on.
    Statistics().progress.SetHighestSector(200);
    Statistics().progress.Dimension = 2;
    int checks = 0, busy = 0, several = 0;
    // Four checks a day make 1,460 in the year. The clock moves before each check, so the first
    // one happens six hours in.
    for (int hour = 0; hour < 365 * 24; hour += 6) {
        platform.clock.Advance(TimeSpan::FromHours(6));
        promotions.CheckActivePromotion();
        // The negations compare only whether each promotion runs, as the two states are different
        // objects. The pack and its bundle must start and end together.
        ASSERT_EQ(!promotions.GetPromotionState("EventSupplies"), !promotions.GetPromotionState("EventPack"));
        ++checks;
        const size_t active = Running();
        // A comparison adds 1 or 0, so `busy` counts the checks with a promotion and `several`
        // those with more than one.
        busy += active > 0;
        several += active > 1;
        // For the first 20 days, up to hour 480, a new player sees one promotion at a time. From
        // then on up to three may overlap.
        ASSERT_LE(active, hour < 20 * 24 ? 1 : 3) << "too many promotions run at once in hour " << hour;
    }
    EXPECT_GT(several, 0) << "sometimes several promotions run at once";
    EXPECT_LT(busy, checks / 2) << "promotions run in less than half of the year";
    // Both bounds are inclusive, so 1 and 1 mean exactly once in the year.
    struct Offer {
        const char* id;
        int atLeast, atMost;
    };
    // The ranges leave room for changes in the timing. For example, 15 to 26 starts of the crystal
    // sale mean one about every 14 to 24 days.
    for (const Offer& offer : std::vector<Offer>{{"StarterOffer", 1, 1},
                                                 {"CrystalSale", 15, 26},
                                                 {"CrystalDeal", 8, 17},
                                                 {"DarkMatterSmall", 20, 36},
                                                 {"PartsPack", 8, 12},
                                                 {"EventPack", 8, 13},
                                                 {"CreditsDoubler", 12, 18},
                                                 {"DamageDoubler", 12, 18}}) {
        const int count = promotions.GetPromotionCount(*promotions.GetById(offer.id));
        EXPECT_TRUE(count >= offer.atLeast && count <= offer.atMost)
            << offer.id << " started this often in the year: " << count;
    }
}

TEST_F(RealOffers, NobodyIsFloodedAfterSomeTimeAway) {
    PromotionManager& promotions = PromotionManager::Instance();
    Statistics().progress.SetHighestSector(200);
    Statistics().progress.Dimension = 2;
    // Plays for some days and returns the highest number of promotions seen at once.
    const auto play = [&](int days) {
        size_t most = 0;
        for (int hour = 0; hour < days * 24; hour += 6) {
            platform.clock.Advance(TimeSpan::FromHours(6));
            // Five checks at the same moment stand for five sectors in a row. A limit that holds
            // for a single check could still let one promotion start at each of them.
            for (int sector = 0; sector < 5; ++sector) promotions.CheckActivePromotion();
            most = std::max(most, Running());
        }
        return most;
    };
    // The absences follow each other in the same game, so each one starts from the promotions and
    // counts that the previous one left behind.
    for (const int daysAway : {4, 7, 10, 14, 20, 40}) {
        platform.clock.Advance(TimeSpan::FromDays(daysAway));
        EXPECT_LE(play(4), 3) << "the most promotions at once after " << daysAway << " days away";
    }
}

/// Purchases come along when another saved game replaces this one, and aren't offered there again.
TEST_F(RealOffers, PurchasesOfAReplacedGameDontHoldUpOtherOffers) {
    Statistics().progress.SetHighestSector(200);
    Statistics().progress.Dimension = 2;
    for (const char* id : {"StarterPack", "CreditsDoubler", "PartsPack", "DamageDoubler"}) {
        StorePurchase purchase;
        purchase.TransactionId = id;
        const auto item = PremiumShopConfigManager::Instance().GetPremiumShopItemById(id);
        // The purchase is booked straight into the saved game, without the store, just as it would
        // arrive with another game. Each gets its own transaction id, so they count as four
        // purchases.
        ASSERT_TRUE(database.ApplyTransaction(PremiumShopManager::MakeTransaction(*item, purchase)));
    }
    PromotionManager& promotions = PromotionManager::Instance();
    for (int hour = 0; hour < 60 * 24; hour += 6) {
        platform.clock.Advance(TimeSpan::FromHours(6));
        promotions.CheckActivePromotion();
    }
    // Within 60 days each of these must have started at least once, although the offers bought
    // above are no longer due.
    for (const char* id : {"CrystalSale", "CrystalDeal", "DarkMatterSmall", "EventPack"})
        EXPECT_GT(promotions.GetPromotionCount(*promotions.GetById(id)), 0) << id;
}

TEST_F(RealOffers, ThePackOfPartsIsSoldWhileAllOfItIsOfUseAndAPurchaseUnderWayIsDelivered) {
    Statistics().progress.SetHighestSector(200);
    PromotionManager& promotions = PromotionManager::Instance();
    // Checks first and then asks, so the answer already reflects the fragments the player has now.
    // Calling it can therefore end the promotion.
    const auto isRunning = [&] {
        promotions.CheckActivePromotion();
        return promotions.GetPromotionState("PartsPack") != nullptr;
    };
    // The check comes before each step of the clock, so time stops as soon as the pack is on sale.
    // If it never starts within 60 days, the expectation below fails.
    for (int hour = 0; hour < 60 * 24 && !isRunning(); hour += 6)
        platform.clock.Advance(TimeSpan::FromHours(6));
    PremiumShopManager& shop = PremiumShopManager::Instance();
    Until([&] { return shop.IsInitialized(); });
    // The store's window stays open from here until the click on the buy button, while the
    // promotion ends behind it.
    shop.Purchase(*PartsPack());
    const auto contents = PartsPack()->GetShipParts();
    // Each part has room for exactly what the pack brings, so all of it is still of use.
    for (const auto& [part, amount] : contents) Complete(*part, amount);
    EXPECT_TRUE(isRunning());
    for (const auto& [part, amount] : contents) {
        Complete(*part, amount - 1);
        // The condition is evaluated directly, because isRunning() would end the promotion at the
        // first part and leave nothing to test for the others.
        EXPECT_TRUE(promotions.GetById("PartsPack")->StopCondition.Evaluate()) << part->Id;
        // Room for the whole amount is restored, so that each part is tested on its own.
        Complete(*part, amount);
    }
    // One full part is enough to end the offer, even though the others still have room.
    Complete(*contents.back().ShipPart);
    EXPECT_FALSE(isRunning());
    Click("Buy");
    const auto& items = database.Inventory().Consumables;
    Until([&] { return items.GetItemCount(ConsumableItemType::ShipToken_Ultimate) == 10; });
    const ShipPartConfig& part = *contents.front().ShipPart;
    // The first part lacked just the pack's amount, so the delivery fills it to its maximum.
    EXPECT_EQ(database.ShipData().fragments.GetCount(part.Id), part.Modifier.MaxFragments());
}

TEST_F(RealOffers, WhoCantUseAllOfAPackSeesOnlyTheOthers) {
    Statistics().progress.SetHighestSector(200);
    Statistics().progress.Dimension = 2;
    // The full part and the dust are in place before the first check, because a promotion that had
    // started once would stay in the count.
    Complete(*PartsPack()->GetShipParts().back().ShipPart);
    Inventory().Consumables.SetItemCount(ConsumableItemType::Radogen_Dust, 3000);
    PromotionManager& promotions = PromotionManager::Instance();
    for (int hour = 0; hour < 120 * 24; hour += 6) {
        platform.clock.Advance(TimeSpan::FromHours(6));
        promotions.CheckActivePromotion();
    }
    const auto count = [&](const char* id) { return promotions.GetPromotionCount(*promotions.GetById(id)); };
    for (const char* id : {"PartsPack", "EventPack", "EventSupplies"}) EXPECT_EQ(count(id), 0) << id;
    // These show that promotions did run in the 120 days, so the zeros above aren't due to an idle
    // schedule.
    for (const char* id : {"CreditsDoubler", "DamageDoubler", "CrystalSale"}) EXPECT_GT(count(id), 0) << id;
}

TEST_F(RealOffers, TheirScreenGreetsThePlayerUnlessTurnedOffForTheDay) {
    const int unlockSector = GlobalConfig::Instance().PromoConfig.UnlockSector;
    Statistics().progress.SetHighestSector(unlockSector - 1);
    const auto isOpen = [] { return ScreenController::MenuInstance()->GetCurrentScreenId() == "Promotions"; };
    // Leaves the game for some hours and tells whether the promotions' screen is open afterwards.
    // The report of the time away has to be taken first, as the level goes on only after that.
    const auto leaveAndComeBack = [&](double hours) {
        Press(&engine::Input::PressBack);  // whatever is open
        application.SetPaused(true);
        platform.clock.Advance(TimeSpan::FromHours(hours));
        application.SetPaused(false);
        Click("Report/Take");
        Until([&] { return State() == LifecycleState::Level && world.SceneName() == "main"; });
        // The greeting may open a little after the level is back, so a "no" counts only after
        // these frames.
        Frames(200);
        return isOpen();
    };
    EXPECT_FALSE(leaveAndComeBack(1));
    EXPECT_TRUE(PromotionManager::Instance().ActivePromotions().empty())
        << "no promotion runs yet: its box for today would be ticked already";
    Statistics().progress.SetHighestSector(unlockSector);
    EXPECT_TRUE(leaveAndComeBack(1));
    // The second return on the same day shows that seeing the screen once doesn't silence it. Only
    // the box does.
    EXPECT_TRUE(leaveAndComeBack(1));
    auto& box = *world.FindObject("Today/Box")->Get<ToggleButton>();
    box.OnPress({}), box.OnRelease({}, true);
    // Ticking the box also closes the screen, so the test waits for that before leaving again.
    Until([&] { return !isOpen(); });
    EXPECT_FALSE(leaveAndComeBack(1));
    // A whole day later the date has changed, so the tick no longer counts.
    EXPECT_TRUE(leaveAndComeBack(24));
}

TEST_F(RealOffers, PricesAreWhatTheyPromise) {
    const auto products = engine::Assets::Load<DesktopStoreConfig>("Config/DesktopStore")->Products;
    const auto priceOf = [&](const std::shared_ptr<PremiumShopItemConfig>& item) {
        // Finds the product by its item object, not by its id. The item must be among the
        // products, as the result is used without a check.
        return std::ranges::find(products, item, &DesktopStoreConfig::Product::Item)->Price;
    };
    double best = 0;
    for (const auto& [item, price, title] : products) {
        SCOPED_TRACE(item->Id);
        if (item->Original) {
            EXPECT_EQ(item->Crystals, item->Original->Crystals);
            // The ratio may lie between about 0.647 and 0.687. For 9.99, a reduced price of 6.66
            // passes with 0.667, while 6.99 gives 0.70 and fails.
            EXPECT_NEAR(price / priceOf(item->Original), 2.0 / 3, 0.02) << "a third less";
        } else if (item->Id.starts_with("Crystals")) {
            // `best` holds the ratio of the pack before, so the products have to be listed from
            // the cheapest to the dearest. 100 crystals for 1 and then 550 for 5 would pass, with
            // 110 after 100.
            EXPECT_GT(item->Crystals / price, best)
                << "a more expensive pack gives more crystals for the money";
            best = item->Crystals / price;
        }
    }
    // Fails if no pack of crystals was compared at all.
    EXPECT_GT(best, 0);
    engine::Platform::Current().language = "de";  // prices follow the device's language, not the game's
    // German prices have a decimal comma and a no-break space before the currency sign.
    EXPECT_EQ(
        engine::Assets::Load<DesktopStoreConfig>("Config/DesktopStore")->Shelf()[0].LocalizedPriceString,
        "0,99\u00a0€");
}

}  // namespace
}  // namespace velmora
