// Buying for real money, from the tap on a price to the last card, with a store that behaves in every way.

#include "core/BackKey.h"
#include "core/config/shop/DesktopStoreConfig.h"
#include "core/config/shop/PremiumShopItemConfig.h"
#include "core/lifecycle/Lifecycle.h"
#include "device/DesktopStore.h"
#include "level/TransitionConfigs.h"
#include "rules/Deliveries.h"
#include "rules/PlayerFacts.h"
#include "rules/PremiumShopConfigManager.h"
#include "rules/PremiumShopManager.h"
#include "rules/PromotionManager.h"
#include "rules/ShopStatistics.h"
#include "screens/Hud.h"
#include "screens/shops/Checkout.h"
#include "ui/LoadingCanvas.h"
#include "ui/ScreenController.h"
#include "ui/ShopOpener.h"

using engine::Callback;

namespace velmora::ui {
namespace {

/// Stands in for the player at the store's window.
struct Customer : engine::Living, StoreWindow {
    // The customer takes over as the current store window on construction, so purchases in these
    // tests end up at Ask instead of a real dialog.
    Customer() { Current = this; }
    // The product id is noted before anything is answered, so a test can check it right after the
    // tap. A hesitating customer keeps the callback in waiting, and the test has to call it;
    // otherwise the answer is given inside this very call.
    void Ask(const StoreProduct& product, Callback<StoreAnswer> callback) override {
        asked = product.Id;
        hesitates ? void(waiting = callback) : callback(answer);
    }
    StoreAnswer answer = StoreAnswer::Paid;
    bool hesitates = false;
    Callback<StoreAnswer> waiting;
    std::string asked;
};

/// A store whose answers can get lost.
struct Store : DesktopStore {
    using DesktopStore::DesktopStore;
    // While the store is offline its polling is skipped, which holds answers back without dropping
    // them. The first poll after isOnline is set again picks up where the store stopped.
    void Poll() override {
        if (isOnline) DesktopStore::Poll();
    }
    bool isOnline = true;
};

// Puts the whole path of a purchase together: the store with its customer, the configs, the
// promotions, the layers that block the screen and show cards, and the shop itself. The
// constructor runs the managers' coroutines to their end one by one, and manager comes last, when
// the store is in place and the screens are shown.
struct PremiumShop : Hud {
    PremiumShop() {
        RunToEnd(boosts.InitCo());
        PurchaseService::Current = &store;
        test.world.Add(store);
        RunToEnd(items.InitCo());
        RunToEnd(promotions.InitCo());
        promotions.Initialize();
        Statistics().progress.SetHighestSector(70);
        Show("screens/layers/LoadingCanvas");
        Show("screens/layers/Menu");
        Show("screens/layers/UiFxOverlay");
        Show("shops/Shops");
        Show("hud/Hud");
        tutorial.SetTutorialKey("ENABLED_CRYSTAL_UI", true);
        Frame(2);
        RunToEnd(manager.InitCo());
    }
    void OpenShop() {
        Tap("Top/Crystals/Counter");
        Frame(3);
    }
    // Eight frames count as one second, so Wait(2) runs 16 frames. The cast drops a fraction of a
    // frame.
    void Wait(double seconds) { Frame(static_cast<int>(seconds * 8)); }
    // Taps the reward cards away until the overlay is empty. The limit of 40 rounds makes a card
    // that never closes end in a failed expectation instead of an endless loop.
    void TakeRewards() {
        for (int i = 0; i < 40 && ScreenController::UiFxOverlayInstance()->ScreenCount() > 0; ++i) {
            Frame(8);
            engine::Input::Current().Tap({500, 900});
        }
        Frame(4);
    }
    /// Starts the promotion for a day. It ends earlier when its stop condition holds.
    void Run(const char* promotion) {
        // The time is read once, so that the start and the end are exactly one day apart.
        const engine::DateTime now = engine::TheClock().UtcNow();
        Inventory().promo.ActivatePromo(promotion, now, now + engine::TimeSpan::FromDays(1));
        promotions.PromotionsUpdated();
        Frame(4);
    }
    double Crystals() { return Inventory().Currencies.Crystals; }
    static bool IsWaiting() { return LoadingCanvas::Instance()->IsBlocking(); }

    Customer customer;
    // The shelf is handed over as a function that loads the config. The customer is declared
    // before the store and the manager after it, so on destruction the manager goes first and the
    // customer last.
    Store store{[] { return engine::Assets::Load<DesktopStoreConfig>("Config/DesktopStore")->Shelf(); }};
    PremiumShopConfigManager items;
    PromotionManager promotions;
    PlayerFacts facts;
    PremiumShopManager manager;
    TutorialManager tutorial;
};

TEST_F(PremiumShop, APurchaseIsShownOnceAndTheShopStaysOpen) {
    // The store goes offline before the shop is opened, so the shop has to show itself without any
    // prices.
    store.isOnline = false;
    OpenShop();
    EXPECT_FALSE(engine::ScreenReader::FindControl("Pouch/Buy"))
        << "nothing can be bought before the store has answered";
    store.isOnline = true;
    Wait(1);
    EXPECT_TRUE(Shows("€4.99") && Shows("550")) << engine::ScreenReader::Describe();
    Tap("Pouch/Buy");
    // The customer has already said yes, but the store's answer comes with a later poll, so the
    // screen is still blocked here.
    EXPECT_TRUE(IsWaiting());
    EXPECT_EQ(customer.asked, "CrystalsPouch");
    Wait(2);
    EXPECT_EQ(Crystals(), 550);
    EXPECT_FALSE(IsWaiting());
    TakeRewards();
    EXPECT_TRUE(Shows("€4.99")) << "the shop stays open after the purchase";
    // A delivery that has been shown must not stay on record, or the player would see the same
    // purchase again.
    EXPECT_FALSE(Deliveries::Instance().Any());
    BackKey::Press();
    Frame(4);
    // Time runs again once the back key has closed the shop.
    EXPECT_GT(TimeManager::DeltaTime(), 0);
}

// One shop visit goes through three bad endings in a row, so each one also proves that the ending
// before it left the buttons usable. The back key closes the message, not the shop.
TEST_F(PremiumShop, EveryFailureUnblocksTheScreenAndIsExplained) {
    OpenShop();
    Wait(1);
    struct Case {
        StoreAnswer answer;
        const char* word;
    };
    for (const Case& given : {Case{StoreAnswer::Cancelled, "You changed your mind"},
                              {StoreAnswer::Declined, "(code 5)"},
                              {StoreAnswer::PaidSlowly, "on its way"}}) {
        customer.answer = given.answer;
        Tap("Crate/Buy");
        Wait(2);
        EXPECT_FALSE(IsWaiting());
        EXPECT_TRUE(Shows(given.word)) << given.word << engine::ScreenReader::Describe();
        BackKey::Press();
        Frame(4);
        EXPECT_FALSE(Shows(given.word));
    }
    // The third case has been paid but not settled, so no crystals may have arrived yet.
    EXPECT_EQ(Crystals(), 0);
    Wait(DesktopStore::kSecondsOfSlowPayment);
    EXPECT_EQ(Crystals(), 1200) << "the slow payment has arrived";
    EXPECT_TRUE(Deliveries::Instance().Any()) << "the late purchase still has to be shown to the player";
}

// Two kinds of waiting are kept apart: as long as the store's window is open the player may think
// for any time, but once the window has answered, the store gets no more than Checkout::kPatience
// to confirm.
TEST_F(PremiumShop, AStoreThatNeverAnswersLetsThePlayerGo) {
    OpenShop();
    Wait(1);
    customer.hesitates = true;
    Tap("Crate/Buy");
    Wait(2 * Checkout::kPatience);
    EXPECT_TRUE(IsWaiting()) << "there is no time limit while the store's window is open";

    customer.waiting(StoreAnswer::Paid);
    // No frame runs between the customer's answer and this line, so the store can't report the
    // payment before it goes offline.
    store.isOnline = false;
    Wait(Checkout::kPatience + 2);
    EXPECT_FALSE(IsWaiting());
    EXPECT_TRUE(Shows("on its way"));
    store.isOnline = true;
    Wait(1);
    // Giving up the wait doesn't give up the purchase: the crystals come as soon as the store is
    // polled again.
    EXPECT_EQ(Crystals(), 1200);
}

// The sale is a product of its own with its own id, so the id that reaches the customer tells
// which price is really charged. Both ids bring the same 1200 crystals.
TEST_F(PremiumShop, ASaleIsBoughtAtThePriceThatIsShown) {
    Inventory().promo.ActivatePromo("CrystalSale", engine::TheClock().UtcNow(),
                                    engine::TheClock().UtcNow() + engine::TimeSpan::FromSeconds(60));
    OpenShop();
    Wait(1);
    EXPECT_TRUE(Shows("€6.49") && Shows("€9.99")) << engine::ScreenReader::Describe();
    Tap("Crate/Buy");
    EXPECT_EQ(customer.asked, "CrystalsCrateSale");
    Wait(2);
    TakeRewards();
    EXPECT_EQ(Crystals(), 1200);
    // The sale lasts 60 seconds from its activation, so 61 more seconds carry the open shop past
    // its end. The button must then ask for the regular product without being opened anew.
    Wait(61);
    EXPECT_FALSE(Shows("€6.49")) << "the sale has ended while the shop was open";
    Tap("Crate/Buy");
    EXPECT_EQ(customer.asked, "CrystalsCrate");
}

TEST_F(PremiumShop, TheFilmOfAPurchasePlaysUntilATap) {
    int ended = 0;
    const auto config = std::make_shared<PremiumPurchaseConfig>();
    config->Amount = 550;
    config->EndedCallback = Callback<>::Do([&] { ++ended; });
    // The pointer to EndedCallback tells OpenScreen which callback of the config reports the end
    // of the screen.
    OpenScreen(ScreenReference<PremiumPurchaseConfig>("screens/PremiumPurchase"), config,
               &PremiumPurchaseConfig::EndedCallback, {.PausesGame = false});
    const auto tap = [] { engine::Input::Current().Tap({200, 300}); };
    tap();
    Frame(16);
    EXPECT_TRUE(Shows("x550")) << engine::ScreenReader::Describe();
    EXPECT_EQ(ended, 0) << "a tap at the beginning of the film is ignored";
    // This second tap counts, but the screen needs some frames to leave: after 2 frames the
    // callback is still due, and after 8 more it has come exactly once.
    tap();
    Frame(2);
    EXPECT_EQ(ended, 0);
    Frame(8);
    EXPECT_EQ(ended, 1);
}

// ---- promotions ----

TEST_F(PremiumShop, APackThatWasBoughtClosesTheList) {
    promotions.CheckActivePromotion();
    Frame(4);
    Tap("Offers/StarterNotification/Disc");
    Wait(1);
    EXPECT_TRUE(Shows("€2.99")) << engine::ScreenReader::Describe();
    Tap("StarterPack/Buy");
    Wait(2);
    EXPECT_EQ(Crystals(), 600);
    EXPECT_EQ(wallet.GetItemCount(ConsumableItemType::RepairKit), 5);
    TakeRewards();
    // The purchase itself has to close the list, as the test never presses the back key here.
    EXPECT_EQ(ScreenController::MenuInstance()->ScreenCount(), 0);
    EXPECT_FALSE(promotions.GetPromotionState("StarterOffer"));
    Frame(4);
    EXPECT_GT(TimeManager::DeltaTime(), 0);
}

/// The payment arrives while the list of offers is still open.
TEST_F(PremiumShop, WhatIsSoldOnceIsPaidOnce) {
    Run("CreditsDoubler");
    customer.answer = StoreAnswer::PaidSlowly;
    // The two offers are remembered in different ways, one as a permanent boost and one as a
    // bought pack, and both must follow the same rule.
    for (const char* button : {"CreditsDoubler/Buy", "StarterPack/Buy"}) {
        ShopOpener::Current->OpenPromoShop(false, true, {});
        Wait(1);
        Tap(button);
        Wait(2);
        BackKey::Press();
        Frame(4);
        EXPECT_TRUE(engine::ScreenReader::FindControl(button)) << "nothing is paid yet";
        EXPECT_FALSE(Shows("Already yours"));
        // The list was opened before the payment arrived and stays open through this wait, so the
        // button has to disappear from a screen that is already shown.
        Wait(DesktopStore::kSecondsOfSlowPayment);
        EXPECT_FALSE(engine::ScreenReader::FindControl(button));
        EXPECT_TRUE(Shows("Already yours")) << engine::ScreenReader::Describe();
        BackKey::Press();
        Frame(4);
    }
    EXPECT_TRUE(boosts.HasPremiumBoost(PermanentPremiumBoostType::CreditsDoubler));
    // The starter pack holds 600 crystals. A second payment would make it 1200.
    EXPECT_EQ(Crystals(), 600);

    Run("DamageDoubler");
    // The boost is set directly, without a purchase, so the offer has to look at what the player
    // owns and not at what was bought.
    Ship().boosts.SetPremiumBoost(PermanentPremiumBoostType::DamageDoubler);
    ShopOpener::Current->OpenPromoShop(false, true, {});
    Wait(1);
    EXPECT_TRUE(Shows("Already yours")) << "the doubler was a gift";
    EXPECT_FALSE(engine::ScreenReader::FindControl("DamageDoubler/Buy"));
}

TEST_F(PremiumShop, APackOfPartsThatIsOfNoUseIsSoldNowhere) {
    // Sets the number of fragments instead of adding to it, so the second round can start from 147
    // again.
    const auto own = [&](int fragments) { Ship().fragments.Set("CockpitViper", fragments); };
    // The pack can be reached by its sign and by the list of offers. With 147 fragments both ways
    // show the price, with 148 neither does.
    for (const bool bySign : {true, false}) {
        own(147);
        Run("PartsPack");
        for (const bool isOfUse : {true, false}) {
            if (!isOfUse) own(148);
            bySign ? Tap("PartsNotification/Disc") : ShopOpener::Current->OpenPromoShop(false, true, {});
            Wait(1);
            EXPECT_EQ(Shows("€9.99"), isOfUse) << bySign << engine::ScreenReader::Describe();
            BackKey::Press();
            Frame(4);
        }
    }
}

TEST_F(PremiumShop, APackIsTrackedAsSoonAsItIsPaid) {
    Run("PartsPack");
    Tap("PartsNotification/Disc");
    Wait(1);
    // Records made before this point, such as those of the setup, are left out of the count.
    const uint64_t before = database.LatestLiveTransaction();
    const auto tracked = [&] {
        return std::ranges::count_if(
            transaction::TransactionManager::Instance().GetTransactions(before, 100), [](const auto& record) {
                return record->ToJson().find("purchased_PartsPack") != std::string::npos;
            });
    };
    Tap("Buyable/Buy");
    // The tap alone isn't a purchase. The record appears with the payment, and taking the cards
    // later doesn't add a second one.
    EXPECT_EQ(tracked(), 0);
    Wait(2);
    EXPECT_EQ(tracked(), 1) << "the player may close the game without taking the cards";
    TakeRewards();
    EXPECT_EQ(tracked(), 1);
}

TEST_F(PremiumShop, AnOfferDoesNotContinueAnEarlierShopVisit) {
    statistics::ShopStatistics& visit = statistics::ShopStatistics::Instance();
    Run("PartsPack");
    for (const bool bySign : {true, false}) {
        // An earlier visit is left open on purpose. The offer must replace its context with its
        // own, and closing the offer must leave none of the two behind.
        visit.OpenContext("BoosterShop");
        bySign ? Tap("PartsNotification/Disc") : ShopOpener::Current->OpenPromoShop(false, true, {});
        Wait(1);
        EXPECT_EQ(visit.OpeningContext(), "Promo");
        BackKey::Press();
        Frame(4);
        EXPECT_EQ(visit.ContextCount(), 0);
    }
}

TEST_F(PremiumShop, AnOfferThatEndsWhileItIsLookedAtIsStillSold) {
    promotions.CheckActivePromotion();
    ShopOpener::Current->OpenPromoShop(false, true, {});
    Wait(1);
    // The clock jumps three days at once while the list stays open. The promotion ends in the
    // rules, yet the button that the player sees must keep working.
    test.platform.clock.Advance(engine::TimeSpan::FromDays(3));
    Frame(2);
    EXPECT_FALSE(promotions.GetPromotionState("StarterOffer"));
    Tap("StarterPack/Buy");
    Wait(2);
    EXPECT_EQ(Crystals(), 600);
}

}  // namespace
}  // namespace velmora::ui
