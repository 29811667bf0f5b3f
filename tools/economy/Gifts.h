/*
 * Claims the free gifts open to the simulated player and turns shop prices into days of such
 * gifts. A GiftCollector books each source in turn and measures it by how far the crystal balance
 * moves, so the result holds crystals alone, while other winnings show up only in the Ledger
 * passed in. Its constructor has to run before Collect, since it initialises the managers that are
 * asked there. PriceList stands apart: it takes the daily incomes from its caller, loads the
 * bundles once, and derives from them the prices per item that PrintStore later looks up.
 */
#pragma once

// The gifts that a player gets for free, and the shops' prices compared to them. The gifts are booked with
// the game's own rules, and the crystals from each source are counted.

#include <algorithm>
#include <cstdio>
#include <map>
#include <string>
#include <vector>

#include "Ledger.h"
#include "actions/FreeRewardTransactions.h"
#include "actions/FriendTransactions.h"
#include "actions/RewardTransactions.h"
#include "core/config/GlobalConfig.h"
#include "core/config/progress/AchievementConfig.h"
#include "core/config/shop/DesktopStoreConfig.h"
#include "core/config/shop/FlyingChestConfig.h"
#include "core/config/shop/PremiumShopItemConfig.h"
#include "core/config/shop/ShopBundleConfig.h"
#include "core/config/shop/WheelOfFortuneEntryList.h"
#include "engine/Assets.h"
#include "engine/Platform.h"
#include "gamedb/TransactionDBManager.h"
#include "gamedb/model/Statistics.h"
#include "rules/AchievementConfigManager.h"
#include "rules/AchievementManager.h"
#include "rules/BoostManager.h"
#include "rules/DailyRaffleManager.h"
#include "rules/FlyingChestConfigManager.h"
#include "rules/FlyingChestManager.h"
#include "rules/GameProgressManager.h"
#include "rules/ShipPartBoosterSimulator.h"
#include "rules/WalletManager.h"
#include "rules/WheelOfFortuneManager.h"

namespace velmora {

/// The free crystals of one or several days, by source.
struct Gifts {
    double raffle = 0, wheel = 0, chests = 0, friends = 0, adverts = 0, achievements = 0;

    double Sum() const { return raffle + wheel + chests + friends + adverts + achievements; }
    void Add(const Gifts& more) {
        raffle += more.raffle, wheel += more.wheel, chests += more.chests, friends += more.friends;
        adverts += more.adverts, achievements += more.achievements;
    }
};

/// Takes all gifts that are available in a session.
class GiftCollector {
public:
    // Each InitCo is run to its end here, so Collect can query these managers without waiting.
    GiftCollector() {
        RunToEnd(AchievementConfigManager::Instance().InitCo());
        RunToEnd(DailyRaffleManager::Instance().InitCo());
        RunToEnd(FlyingChestConfigManager::Instance().InitCo());
    }

    // Can be called several times a day, because each source checks for itself what is still
    // available. A source that is locked or refused keeps its 0. Refusing "all" returns before
    // anything is booked or noted.
    Gifts Collect(Ledger& ledger) const {
        if (refused == "all") return {};
        const GlobalConfig& config = GlobalConfig::Instance();
        const engine::Random::State random = engine::TheRandom().Save();  // so gifts don't change the fights
        Gifts gifts;
        // Returns the net change of the balance, so crystals spent inside `take` would lower the
        // result. Note assigns everything gained since the previous call, so earlier income must
        // already be noted when Collect starts, or it is credited to the first source.
        const auto crystalsOf = [&](const char* source, auto&& take) {
            const double before = WalletManager::Instance().Crystals();
            take();
            ledger.Note(source);
            return WalletManager::Instance().Crystals() - before;
        };
        if (HasReached(config.DailyRaffle.UnlockSector) && refused != "calendar")
            gifts.raffle =
                crystalsOf("calendar", [] { DailyRaffleManager::Instance().MarkTodaysRewardTaken(); });
        if (HasReached(kWheelSector) && refused != "wheel")
            gifts.wheel = crystalsOf("wheel", [] {
                // One free turn at most per session; turns paid with friends' tokens happen in
                // ExchangeFriendGifts and count as "friends", even when "wheel" is refused.
                if (WheelOfFortuneManager::Instance().IsFreeSpinavailable(kWheel)) TurnWheel();
            });
        if (HasReached(config.FlyingChests.UnlockSector) && refused != "chests")
            for (int i = 0; i < kChestsPerSession; ++i) gifts.chests += crystalsOf("chests", OpenChest);
        if (friends > 0 && refused != "friends")
            gifts.friends = crystalsOf("friends", [&] { ExchangeFriendGifts(ledger); });
        if (HasReached(config.AdPackageConfig.CrystalUnlockSector) && refused != "adverts")
            gifts.adverts = crystalsOf("adverts", WatchAdverts);
        if (refused != "awards") gifts.achievements = crystalsOf("awards", TakeAchievements);
        // Puts the generator back to where it was before the gifts. Runs with and without a
        // refused source therefore go on with the same random numbers and stay comparable.
        engine::TheRandom().Restore(random);
        return gifts;
    }

    // Must match one of the names tested in Collect: "calendar", "wheel", "chests", "friends",
    // "adverts", "awards", or "all" for every source. Any other text leaves nothing out.
    std::string refused;  // leaves out one source, to measure its value
    int friends = 0;      // the number of friends; each sends a gift a day

private:
    static constexpr const char* kWheel = "DefaultWOF";
    static constexpr int kWheelSector = 10;
    static constexpr int kTurnPrice = 25;        // friends' tokens
    static constexpr int kChestsPerSession = 2;  // for each, the player watches an advert

    static bool HasReached(int sector) { return GameProgressManager::Instance().HighestSector() >= sector; }
    // False when the booking wasn't applied. The loops below rely on this to stop, since a refused
    // booking wouldn't bring them closer to their end.
    static bool Book(transaction::TransactionV1&& transaction) {
        return transaction::TransactionDBManager::Instance().ApplyTransaction(transaction);
    }

    static void TurnWheel() {
        const auto config = engine::Assets::Load<WheelOfFortuneConfig>("Config/WheelOfFortune");
        const GenericRewardEntry& won = config->Draw(engine::TheRandom().Float(0, 0.999f)).Reward;
        WheelOfFortuneManager::Instance().Spin(kWheel, *won.Given(), ConsumableItemType::Friend_Token,
                                               kTurnPrice);
    }

    static void OpenChest() {
        FlyingChestManager& chests = FlyingChestManager::Instance();
        const auto chest = chests.CurrentChest();
        // Without a current chest nothing is booked, and the session's chest counts as 0 crystals.
        if (chest) chests.Open(chests.ContentOf(*chest), true);
    }

    /// Exchanges one gift a day with each friend, which brings tokens for sending and for receiving. They are
    /// kept for common ship parts until those are complete, and then spent on the wheel.
    void ExchangeFriendGifts(Ledger& ledger) const {
        // A gift is received only if sending one was accepted, so a refused sending brings no
        // tokens from that friend at all.
        for (int i = 0; i < friends; ++i)
            if (Book(transaction::SendFriendGiftTransaction("friend" + std::to_string(i),
                                                            transaction::kFriendGift,
                                                            engine::TheClock().LocalNow(), false)))
                Book(transaction::TakeFriendGiftTransaction("", transaction::kFriendGift));
        // Noted before the wheel takes tokens, because the ledger sees only net gains: with 30
        // tokens received and 25 spent on a turn, a single later call would record just 5.
        ledger.Note("friends");
        // The simulator is created anew for each check instead of being kept across turns. While
        // common draws are left, no token is spent here, so the wheel doesn't compete with the
        // ship parts.
        while (ShipPartBoosterSimulator().CommonBoosterDrawsLeft() == 0 &&
               WalletManager::Instance().GetItemCount(ConsumableItemType::Friend_Token) >= kTurnPrice)
            TurnWheel();
    }

    static void WatchAdverts() {
        while (WalletManager::Instance().GetFreeGiftAvailableCount() > 0)
            if (!Book(transaction::FreeCrystalsAdViewedTransaction(engine::TheClock().UtcNow(),
                                                                   WalletManager::FreeGift().Amount, false)))
                return;
    }

    // Books one reward per rank, in ascending order. NextRank reads the statistics again after
    // each booking, which is what moves the loop on: with rank 1 taken and rank 3 reached, it
    // books 2 and 3, then stops at 4. A refused booking ends the whole collection, not just this
    // achievement.
    static void TakeAchievements() {
        for (const auto& config : AchievementConfigManager::Instance().Achievements())
            for (auto rank = NextRank(*config); rank <= AchievementManager::Instance().GetRank(config->Type);
                 rank = NextRank(*config))
                if (!Book(
                        transaction::TakeAchievementTransaction(config->Id, config->GetReward(rank), false)))
                    return;
    }
    // The result can lie beyond the highest rank, so compare it with the reached rank before
    // asking for its reward.
    static AchievementRank NextRank(const AchievementConfig& config) {
        const auto& taken = transaction::TransactionDBManager::Instance().Statistics().achievements;
        return static_cast<AchievementRank>(taken.GetTakenRank(config.Id) + 1);
    }
};

/// The shops' prices, also expressed as days of free gifts.
class PriceList {
public:
    // Both incomes are used as divisors when printing. Days of play need crystalsPerDay above 0,
    // whereas a darkMatterPerDay of 0 just omits the dark matter figure.
    PriceList(double crystalsPerDay, double darkMatterPerDay)
        : crystalsPerDay(crystalsPerDay), darkMatterPerDay(darkMatterPerDay) {
        std::error_code error;
        for (const std::string& file : engine::FilesBelow(engine::Platform::Current().assetFolder, error)) {
            if (!file.starts_with("Config/Shop/Bundles/")) continue;
            bundles.push_back(engine::Assets::Load<ShopBundleConfig>(file.substr(0, file.rfind('.'))));
            const ShopBundleConfig& bundle = *bundles.back();
            // Only an offer with a single kind of item, paid in crystals, tells what one item
            // costs; the price of a mixed bundle can't be split among its contents.
            if (bundle.Items.size() != 1 || bundle.Currency != Currency::Crystals) continue;
            // 1e9 is a starting value that any real price undercuts, and try_emplace keeps an
            // entry that exists already. An offer of 5 items for 100 crystals sets 20 each; a
            // later one of 10 for 180 lowers it to 18.
            double& price = prices.try_emplace(bundle.GetConsumable(bundle.Items[0].Type), 1e9).first->second;
            price = std::min(price, bundle.Amount / bundle.Items[0].Amount);
        }
        std::ranges::sort(bundles, {}, [](const auto& bundle) { return bundle->Amount; });
    }

    void PrintBundles() const {
        std::puts("\nBundles:              crystals  days of gifts");
        for (const auto& bundle : bundles)
            std::printf("  %-18s  %8.0f  %13.1f\n", bundle->TrackingId.c_str(), bundle->Amount,
                        bundle->Amount / crystalsPerDay);
    }

    /// For each product, the value of its contents at the prices of the booster shop.
    void PrintStore() const {
        const ShipFragmentConfig& fragments = GlobalConfig::Instance().ShipFragments;
        std::puts("\nStore:                 price  worth in crystals  for one euro  days of play");
        for (const auto& product :
             engine::Assets::Load<DesktopStoreConfig>("Config/DesktopStore")->Products) {
            double worth = product.Item->Crystals;
            // Items that no single-item offer sells for crystals have no price and add nothing, so
            // the worth is a lower estimate for such products.
            for (const auto& item : product.Item->Items)
                if (const auto price = prices.find(item.Type); price != prices.end())
                    worth += item.Amount * price->second;
            // The factor 1.0 makes this a floating-point calculation: 3 parts at 10 crystals per 4
            // are worth 7.5, where whole numbers would give 7.
            for (const auto& part : product.Item->ShipParts)
                worth += part.Amount * 1.0 * fragments.CrystalBoosterCost / fragments.CrystalBoosterAmount;
            std::printf("  %-18s  %6.2f", product.Item->Id.c_str(), product.Price);
            // Dark matter has no crystal price here and is shown directly as days of play: 500 at
            // 200 a day gives 2.5.
            if (product.Item->DarkMatterPackage && darkMatterPerDay > 0)
                std::printf("%48.1f", BoostManager::Instance().GetDarkMatterAmountForPackages(
                                          product.Item->DarkMatterUpgradeCount) /
                                          darkMatterPerDay);
            // A product worth 1200 crystals at a price of 4 gives 300 for one euro, and 4 days of
            // play at 300 crystals a day. Without any known worth the columns stay empty.
            if (worth > 0)
                std::printf("  %17.0f  %12.0f  %12.0f", worth, worth / product.Price, worth / crystalsPerDay);
            std::puts("");
        }
    }

private:
    double crystalsPerDay, darkMatterPerDay;
    std::vector<std::shared_ptr<ShopBundleConfig>> bundles;
    std::map<ConsumableItemType, double> prices;  // per item, in the cheapest offer
};

}  // namespace velmora
