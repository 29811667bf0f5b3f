/*
 * Follows purchases from the store's window to the saved game, with failures at each stage in
 * between. A shop stands for one run of the program: it connects a desktop store to the offers and
 * writes what the player would hear into a short string. Time passes only when a test moves the
 * clock and polls the store. Replacing the shop is a restart, in which the store must bring back
 * what was paid but not booked. The last test repeats such a run with one disk operation failing
 * at a time, and compares the crystals with what was paid.
 */
#include <memory>
#include <set>

#include "actions/Notifications.h"
#include "core/config/shop/PremiumShopItemConfig.h"
#include "device/DesktopStore.h"
#include "economy/Economy.h"
#include "gamedb/SaveGameManager.h"
#include "rules/PaidGoods.h"
#include "rules/PremiumShopConfigManager.h"
#include "rules/PremiumShopManager.h"
#include "rules/PromotionManager.h"
#include "support/BlankGame.h"
#include "support/CrashFiles.h"

namespace velmora {
namespace {

using engine::Callback;
using engine::TimeSpan;
using Reason = PurchaseFailureReason;

// Has no braces, so that callers can put the type in front. The repair kits come to 3, as the
// fraction of 2.9 is lost.
constexpr const char* kItem = R"("Id": "pack", "GooleId": "g.pack", "Crystals": 100,
    "Items": [ { "Type": "RepairKit", "Amount": 2.9 }, { "Type": "RepairKit", "Amount": 1 } ],
    "Energy": [ { "Type": "EventEnergy", "Amount": 5 } ], "PremiumBoostType": "CreditsDoubler")";

// The shelf and the offers differ on purpose: "gone" is sold here without an offer, and the offer
// "unsold" has no product here.
std::vector<StoreProduct> Shelf() {
    return {{"pack", "g.pack", "A pack", "€4.99", 4.99, "EUR"},
            {"other", "g.other", "Another", "€9", 9, "EUR"},
            {"gone", "g.gone", "Gone", "€1", 1, "EUR"}};
}

/// Stands in for the player at the store's window.
struct Player : engine::Living, StoreWindow {
    // The store asks whoever is current, so a player must exist before anything is bought.
    Player() { Current = this; }
    void Ask(const StoreProduct& product, Callback<StoreAnswer> callback) override {
        asked += product.Id;
        // A hesitating player keeps the callback, so that the test can answer later, and even
        // twice.
        if (hesitates)
            waiting = callback;
        else
            callback(answer);
    }
    StoreAnswer answer = StoreAnswer::Paid;
    bool hesitates = false;
    Callback<StoreAnswer> waiting;
    std::string asked;
};

/// One run of the program, as far as purchases are concerned.
struct Shop : engine::Living {
    Shop() {
        // The manager looks for products at the current service, so the store comes first, then
        // the offers and then the manager.
        PurchaseService::Current = &store;
        RunToEnd(items.InitCo());
        RunToEnd(manager.InitCo());
        // A delivery is written as "+" and the id, a failure as the digit of its reason, and the
        // opening as "open ". "open +pack" thus tells of a delivery right after the opening.
        manager.PurchaseSucceeded += Callback<const PremiumShopItemConfig&>::Do(
            this, [this](const PremiumShopItemConfig& item) { heard += "+" + item.Id; });
        manager.PurchaseFailed +=
            Callback<Reason>::Do(this, [this](Reason reason) { heard += std::to_string(int(reason)); });
        manager.StoreInitialized += Callback<>::Do(this, [this] { heard += "open "; });
    }
    void Buy(const char* id = "pack") { manager.Purchase(*items.GetPremiumShopItemById(id)); }
    // Reading also clears, so each check sees only what has happened since the one before.
    std::string Heard() { return std::exchange(heard, {}); }

    // The store is declared first and so destroyed last, after the manager that uses it.
    DesktopStore store{Shelf};
    PremiumShopConfigManager items;
    PremiumShopManager manager;
    std::string heard;
};

struct StoreTest : Economy {
    StoreTest() {
        Author("PremiumShopItemConfig", kItem);
        Author("PremiumShopItemConfig", R"("Id": "unsold")");
        Author("PremiumShopItemConfig",
               R"("Id": "other", "DarkMatterPackage": true, "DarkMatterUpgradeCount": 2)");
        StartGame();
        Open();
    }
    void Open() {
        // The old run has to end before the new one begins. Without this, the new shop would be
        // built while the old one still lives.
        shop.reset();
        shop = std::make_unique<Shop>();
    }
    void Wait(double seconds = 5) {
        // Five seconds are 20 polls. A quarter of a second is exact in binary, so the sum has no
        // rounding error and the number of polls is certain.
        for (double passed = 0; passed < seconds; passed += 0.25) {
            test.platform.clock.Advance(TimeSpan::FromSeconds(0.25));
            shop->store.Poll();
        }
    }
    double Crystals() { return Inventory().Currencies.Crystals; }

    PromotionManager promotions;
    Player player;
    std::unique_ptr<Shop> shop;
};

TEST_F(StoreTest, TheStoreOpensAfterAWhile) {
    const auto item = shop->items.GetPremiumShopItemById("pack");
    EXPECT_FALSE(shop->manager.IsInitialized() || shop->manager.GetStoreProduct(*item));
    shop->Buy();
    // 2 is the reason for an unavailable product. The offer that no product belongs to gets the
    // same one later, with the store open.
    EXPECT_EQ(shop->Heard(), "2") << "before the store opens, a purchase fails as unavailable";
    Wait();
    EXPECT_EQ(shop->Heard(), "open ");
    ASSERT_TRUE(shop->manager.GetStoreProduct(*item));
    EXPECT_EQ(shop->manager.GetStoreProduct(*item)->LocalizedPriceString, "€4.99");
    EXPECT_FALSE(shop->manager.GetStoreProduct(*shop->items.GetPremiumShopItemById("unsold")));
    shop->Buy("unsold");
    EXPECT_EQ(shop->Heard(), "2");
}

TEST_F(StoreTest, APurchaseBringsEverythingOnce) {
    Wait();
    shop->Heard();
    const engine::DateTime now = test.platform.clock.UtcNow();
    // Far from UTC, a booking that took local time for UTC would give a wrong amount of energy.
    test.platform.clock.SetLocalOffset(TimeSpan::FromHours(9));
    const float energy = Inventory().energy.GetEnergyCount(EnergyTypes::EventEnergy, now);
    float price = 0;
    Notify().PurchaseBooked +=
        Callback<float, std::string>::Do(shop.get(), [&](float paid, const std::string&) { price = paid; });
    shop->Buy();
    EXPECT_EQ(shop->Heard(), "") << "paying takes time";
    Wait();
    EXPECT_EQ(shop->Heard(), "+pack");
    EXPECT_EQ(Crystals(), 100);
    EXPECT_EQ(wallet.GetItemCount(ConsumableItemType::RepairKit), 3);
    EXPECT_EQ(Inventory().energy.GetEnergyCount(EnergyTypes::EventEnergy, test.platform.clock.UtcNow()),
              energy + 5);
    EXPECT_TRUE(boosts.HasPremiumBoost(PermanentPremiumBoostType::CreditsDoubler));
    // The event carries a float, so 4.99 can't be compared exactly with the double on the shelf.
    EXPECT_FLOAT_EQ(price, 4.99f);
    // A restart makes the store bring back orders that it still holds. This one must be gone.
    Open();
    Wait();
    EXPECT_EQ(shop->Heard(), "open ") << "a delivered purchase isn't delivered again after a restart";
    EXPECT_EQ(Crystals(), 100);
}

TEST_F(StoreTest, APurchaseCanBeCancelledDeclinedOrDelayed) {
    Wait();
    shop->Heard();
    player.answer = StoreAnswer::Cancelled;
    shop->Buy(), Wait();
    player.answer = StoreAnswer::Declined;
    shop->Buy(), Wait();
    EXPECT_EQ(shop->Heard(), "45");

    player.hesitates = true;
    // The first call leaves its window open, and the second one fails at once.
    shop->Buy(), shop->Buy(), Wait();
    EXPECT_EQ(shop->Heard(), "1") << "a second purchase fails while the store's window is open";
    player.waiting(StoreAnswer::PaidSlowly);
    // The second answer to the same question must change nothing. Otherwise the player would get
    // the goods early or twice.
    player.waiting(StoreAnswer::Paid);
    Wait();
    EXPECT_EQ(shop->Heard(), "1") << "a slow payment is reported as pending at once";
    EXPECT_EQ(Crystals(), 0);
    Wait(DesktopStore::kSecondsOfSlowPayment);
    EXPECT_EQ(shop->Heard(), "+pack");
    EXPECT_EQ(Crystals(), 100);
}

/// What the pack holds depends on the dark matter that the player owns. It must not shrink when that is spent
/// before the payment arrives.
TEST_F(StoreTest, APackOfDarkMatterHoldsAtLeastWhatItShowed) {
    Author("PermanentBoostConfig", R"("Type": "HullInc", "Value": { "FormulaType": "Linear", "A": 1 },
        "Cost": { "FormulaType": "Linear", "A": 10, "B": 10 })");
    Load();
    double& owned = Inventory().Currencies.DarkMatter;
    // The upgrades cost 10, 20, 30, 40 and so on, and the pack pays for two. Whoever owns 30 can
    // already afford the first two, so the pack holds 30 + 40 = 70; with nothing owned it would
    // hold 10 + 20 = 30. Both rows expect 70, the larger of what was shown and what is due at the
    // delivery.
    for (const auto& [before, after, paid] : {std::tuple(30, 0, 30 + 40), {0, 30, 30 + 40}}) {
        Open();
        Wait();
        owned = before;
        player.answer = StoreAnswer::PaidSlowly;
        shop->Buy("other");
        Wait();
        // The amount changes between the order and its delivery, which comes after the restart.
        owned = after;
        Open();
        Wait();
        EXPECT_EQ(owned, after + paid);
    }
}

TEST_F(StoreTest, APurchaseThatCantBeBookedIsDeliveredAgain) {
    Wait();
    shop->Heard();
    shop->Buy();
    // During a recovery nothing can be booked, so the paid order arrives but has to stay with the
    // store.
    database.BeginServerRecovery();
    Wait();
    EXPECT_EQ(shop->Heard(), "1");
    EXPECT_TRUE(log.Has("Pending!"));
    database.OverwriteDBId(1);
    ASSERT_TRUE(database.EndServerRecovery());
    // The game is ready for bookings again only after this, so the restart follows it.
    RunToEnd(database.Initialize());
    Open();
    Wait();
    EXPECT_EQ(shop->Heard(), "open +pack") << "the pending purchase is delivered when the store opens";
    EXPECT_EQ(Crystals(), 100);
}

TEST_F(StoreTest, AnUnknownProductStaysWithTheStore) {
    const StorePurchase purchase{{"gone", "g.gone", "", "", 1, "EUR"}, "order-1", ""};
    const uint64_t version = database.LatestLiveTransaction();
    // Pending tells the store to keep the order. The unchanged transaction number shows that
    // nothing was booked for it.
    EXPECT_EQ(shop->manager.ProcessPurchase(purchase), PurchaseProcessingResult::Pending);
    EXPECT_EQ(database.LatestLiveTransaction(), version);
    EXPECT_EQ(shop->Heard(), "") << "no event for a purchase that the player didn't start";
}

TEST_F(StoreTest, OrdersThatCantBeReadAreKept) {
    test.platform.files.Write(DesktopStore::kOrdersFile, engine::BytesOf("{ half"));
    Open();
    Wait();
    // The file is moved aside instead of overwritten, and the store then opens without orders.
    EXPECT_TRUE(test.platform.files.Exists(std::string(DesktopStore::kOrdersFile) + ".damaged-1"));
    EXPECT_EQ(shop->Heard(), "open ");
}

TEST_F(StoreTest, WhatWasPaidWaitsForADiskThatRefusesToRead) {
    CrashFiles disk;
    engine::Platform::Current().files = &disk;
    Wait();
    player.answer = StoreAnswer::PaidSlowly;
    shop->Buy();
    Wait();
    // The first three attempts to read fail. The store tries again by itself, so it opens a little
    // later, with the order.
    disk.RefuseReading(DesktopStore::kOrdersFile, 3);
    Open();
    Wait(1);
    EXPECT_EQ(shop->Heard(), "") << "the store stays closed: a new order would overwrite the paid one";
    Wait();
    EXPECT_EQ(shop->Heard(), "open +pack");
    EXPECT_EQ(Crystals(), 100);
}

TEST_F(StoreTest, APurchaseThatAFullDiskRefusesIsBookedOnceThereIsRoom) {
    CrashFiles disk;
    engine::Platform::Current().files = &disk;
    // The game starts anew on this disk, so that the lack of room also hits its bookings.
    StartGame();
    Open();
    Wait();
    player.answer = StoreAnswer::PaidSlowly;
    shop->Buy();
    Wait();
    disk.LimitRoom(0);
    Wait(DesktopStore::kSecondsOfSlowPayment);
    EXPECT_EQ(Crystals(), 0);
    disk.EndLimit();
    // Drops what was heard during the failed attempts, so that only the later delivery counts.
    shop->Heard();
    // Two periods are long enough for at least one new attempt.
    Wait(2 * DesktopStore::kSecondsBetweenDeliveries);
    EXPECT_EQ(shop->Heard(), "+pack");
    EXPECT_EQ(Crystals(), 100);

    // The same after another saved game has replaced this one.
    ASSERT_TRUE(savegame::KeepPaidGoods({}, true));
    database.ResetDBs();
    StartGame();
    // The room ends only after the new game has started, so that just the booking of the kept
    // goods fails.
    disk.LimitRoom(0);
    savegame::BookKeptGoods();
    EXPECT_EQ(Crystals(), 0);
    disk.EndLimit();
    for (int i = 0; i < 3; ++i) {
        // The first update books the goods, and the other two must not add them again.
        savegame::SaveGameManager::Instance().Update(10);
        EXPECT_EQ(Crystals(), 100);
    }
    engine::Platform::Current().files = &test.platform.files;
}

/// Otherwise another account's game on this device would get the goods, too.
TEST_F(StoreTest, ABookedOrderIsDeletedEvenIfTheDiskRefusesOneChange) {
    CrashFiles disk;
    engine::Platform::Current().files = &disk;
    Wait();
    // Each round lets a later change fail, until a purchase needs fewer changes than `step` and
    // none fails. That way each change is tried once.
    for (int step = 0, hasFailed = true; hasFailed && !HasFailure(); ++step) {
        SCOPED_TRACE(step);
        shop->Heard();
        disk.FailAt(step, CrashFiles::Failure::RefusedChange);
        shop->Buy();
        Wait(2 * DesktopStore::kSecondsBetweenDeliveries);
        // Asked before the restart, so that only failures during the purchase and its deliveries
        // keep the loop going.
        hasFailed = disk.HasFailed();
        Open();
        Wait();
        // A second "+pack" would mean that the order is still there after it was booked.
        EXPECT_EQ(shop->Heard(), "open ");
    }
    engine::Platform::Current().files = &test.platform.files;
}

/// The backend had the purchase, but holds another game now.
TEST_F(StoreTest, WhatWasPaidComesAgainWhateverBecameOfItsOffer) {
    Wait();
    PremiumShopItemConfig& offer = *shop->items.GetPremiumShopItemById("pack");
    // What counts is what the offer held when the purchase was booked, not at a delivery that was refused.
    offer.Crystals = 5;
    shop->Buy();
    database.BeginServerRecovery();
    Wait();
    database.OverwriteDBId(1);
    ASSERT_TRUE(database.EndServerRecovery());
    RunToEnd(database.Initialize());
    offer.Crystals = 100;
    // This time the running store delivers the order again, without a restart. The booking
    // succeeds, with the 100 crystals that the offer holds now.
    Wait(DesktopStore::kSecondsBetweenDeliveries);
    // Puts an empty game in place of this one and books the kept goods there. The zero in between
    // shows that the crystals come from those goods alone.
    const auto replaceGame = [&] {
        database.ApplyAckTransactions(database.LatestLiveTransaction());
        ASSERT_TRUE(savegame::KeepPaidGoods({}, true));
        database.ResetDBs();
        StartGame();
        ASSERT_EQ(Crystals(), 0);
        savegame::BookKeptGoods();
    };
    // The changes add up: in the last round the offer is renamed, holds 7 crystals and has no
    // items. The receipt still gives 100 crystals and three kits.
    const std::function<void()> changes[] = {[] {}, [&] { offer.Crystals = 7, offer.Items.clear(); },
                                             [&] { offer.Id = "renamed"; }};
    for (const auto& change : changes) {
        change();
        replaceGame();
        EXPECT_EQ(Crystals(), 100);
        EXPECT_EQ(wallet.GetItemCount(ConsumableItemType::RepairKit), 3);
    }

    // A purchase from another device has no receipt here, so it gives what the offer holds now.
    test.platform.files.Delete("receipts.json");
    // The old id is needed, as without a receipt the offer is looked up by it.
    offer.Id = "pack";
    replaceGame();
    EXPECT_EQ(Crystals(), 7);
    test.platform.files.Delete("receipts.json");
    // Neither a receipt nor an offer with that id is left, so the log is all that remains to
    // check.
    offer.Id = "renamed";
    replaceGame();
    EXPECT_TRUE(log.Has("The content of this purchase is unknown"));
}

/// The first purchase is paid slowly, and while the second one is paid the game begins anew in the same
/// program. One step of all this fails.
TEST(PurchaseSafety, WhatWasPaidIsBookedExactlyOnce) {
    TestWorld test;
    engine::LogRecorder log;
    Player player;
    test.Author("Item.json", std::string(R"({ "type": "PremiumShopItemConfig", )") + kItem + " }");
    test.Author("Other.json", R"({ "type": "PremiumShopItemConfig", "Id": "other", "Crystals": 1000 })");
    test.Author(ConfigIndexManager::GetIndexFileForType("PremiumShopItemConfig") + ".json",
                R"({ "type": "ConfigAssetIndex", "files": [ "Item", "Other" ] })");
    // A fixed seed makes a failing run repeatable.
    engine::Random random(7);
    std::set<double> outcomes;
    for (const bool powerCut : {false, true})
        for (const auto how : CrashFiles::kFailures)
            for (int step = 0, hasFailed = true; hasFailed && !testing::Test::HasFailure(); ++step) {
                SCOPED_TRACE("failure " + std::to_string(static_cast<int>(how)) + " at " +
                             std::to_string(step) + (powerCut ? " with a power cut" : ""));
                // A new disk for each combination, so that nothing is left over from the one
                // before.
                CrashFiles files;
                engine::Platform::Current().files = &files;
                std::string heard;
                double crystals = 0;
                // One life of the program, from the start of the game to its end. All of it is
                // local, so only the disk carries anything over to the next call.
                const auto play = [&](bool buys) {
                    transaction::TransactionDBManager database;
                    BoostManager boosts;
                    PromotionManager promotions;
                    StartBlankGame(database);
                    ASSERT_TRUE(database.IsReady());
                    Shop shop;
                    const auto wait = [&](double seconds) {
                        for (double passed = 0; passed < seconds; passed += 0.25) {
                            test.platform.clock.Advance(TimeSpan::FromSeconds(0.25));
                            shop.store.Poll();
                        }
                    };
                    wait(5);
                    shop.Heard();
                    if (buys) {
                        // Set after the store has opened, so that the steps count only what the
                        // purchases do.
                        files.FailAt(step, how);
                        player.answer = StoreAnswer::PaidSlowly;
                        shop.Buy();
                        wait(2);
                        player.answer = StoreAnswer::Paid;
                        shop.Buy("other");
                        wait(0.75);
                        // The manager starts again while the second purchase is under way, as it
                        // does when the game begins anew in the same program.
                        RunToEnd(shop.manager.InitCo());
                        wait(DesktopStore::kSecondsOfSlowPayment +
                             2 * DesktopStore::kSecondsBetweenDeliveries);
                    }
                    heard = shop.Heard();
                    crystals = database.Inventory().Currencies.Crystals;
                };
                play(true);
                hasFailed = files.HasFailed();
                const bool hasEnded = files.HasEnded();
                // The player is told of a slow payment at once, so it counts from then on.
                const double paid = (heard.starts_with("1") ? 100 : 0) +
                                    (heard.find("+other") == std::string::npos ? 0 : 1000);
                // The first restart may deliver what is still owed. The second shows that nothing
                // comes twice.
                for (int i = 0; i < 2; ++i) {
                    powerCut ? files.RestartAfterPowerCut(random) : files.Restart();
                    play(false);
                    if (hasEnded)
                        EXPECT_GE(crystals, paid) << heard;
                    else
                        EXPECT_EQ(crystals, paid) << heard;
                }
                outcomes.insert(crystals);
            }
    // All four results must have occurred. Otherwise the failures would have missed some of the
    // moments before, between or after the two purchases.
    EXPECT_EQ(outcomes, (std::set<double>{0, 100, 1000, 1100}));
    engine::Platform::Current().files = &test.platform.files;
}

}  // namespace
}  // namespace velmora
