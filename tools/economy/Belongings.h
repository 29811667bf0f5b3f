#pragma once

// Simulates what the player does with gifts: opens chests and exchanges tokens, buys offers with the earned
// crystals, and keeps the other items until they help. Everything is booked with the same transactions as in
// the game's menus.

#include <array>
#include <initializer_list>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "Ledger.h"
#include "actions/FightItemTransactions.h"
#include "actions/HangarTransactions.h"
#include "actions/RewardTransactions.h"
#include "actions/ShopTransactions.h"
#include "core/Minerals.h"
#include "core/config/shop/ShopBundleConfig.h"
#include "engine/Assets.h"
#include "engine/Numbers.h"
#include "engine/Platform.h"
#include "gamedb/TransactionDBManager.h"
#include "gamedb/model/Statistics.h"
#include "rules/BoostHelper.h"
#include "rules/BoostManager.h"
#include "rules/FightTime.h"
#include "rules/GameProgressManager.h"
#include "rules/ShipPartBoosterSimulator.h"
#include "rules/WalletManager.h"

namespace velmora {

class Belongings {
public:
    using Item = ConsumableItemType;

    explicit Belongings(bool buysOffers) {
        std::error_code error;
        if (!buysOffers) return;
        for (const std::string& file : engine::FilesBelow(engine::Platform::Current().assetFolder, error)) {
            if (!file.starts_with("Config/Shop/Bundles/")) continue;
            auto bundle = engine::Assets::Load<ShopBundleConfig>(file.substr(0, file.rfind('.')));
            if (bundle->Currency == Currency::Crystals) offers.push_back(std::move(bundle));
        }
    }

    /// None without any of these items.
    Item FirstOwned(std::initializer_list<Item> items) {
        for (const Item item : items)
            if (WalletManager::Instance().GetItemCount(item) > 0) return item;
        return Item::None;
    }

    /// Starts one boost for double credits and one for double damage, unless they are running already.
    void StartDoublers() {
        const BoostManager& boosts = BoostManager::Instance();
        if (boosts.GetRemainingTime(TemporaryBoostType::Credits_x2) <= 0)
            Double<transaction::UseDoubleCreditsItemTransaction>(
                FirstOwned({Item::Credits_x2_20min, Item::Credits_x2_4h, Item::Credits_x2_12h}));
        if (boosts.GetRemainingTime(TemporaryBoostType::MGDamage_x2) <= 0)
            Double<transaction::UseDoubleMGDamageItemTransaction>(
                FirstOwned({Item::MG_Damage_x2_20min, Item::MG_Damage_x2_4h, Item::MG_Damage_x2_12h}));
    }

    /// At the end of a session.
    void Exchange(Ledger& ledger) {
        BuyOffers();
        ledger.Note("offers");
        ExchangeScrap();
        ledger.Note("scrap");
        Draw(Item::Friend_Token, 10, &ShipPartBoosterSimulator::CommonBoosterDrawsLeft,
             &ShipPartBoosterSimulator::DrawCommonBooster);
        Draw(Item::ShipToken_Advanced, 1, &ShipPartBoosterSimulator::AdvancedBoosterDrawsLeft,
             &ShipPartBoosterSimulator::DrawAdvancedBooster);
        Draw(Item::ShipToken_Ultimate, 1, &ShipPartBoosterSimulator::UltimateBoosterDrawsLeft,
             &ShipPartBoosterSimulator::DrawUltimateBooster);
        ledger.Note("tokens");
        // Prices and contents are those of the mineral shop. Dust comes first, since most research lacks it.
        if (Count(Item::Gradon_Dust) < 2 * Count(Item::Gradon_Shard))
            OpenMineralChests("DustBox", Item::MineralKey_1, 1, {24, 0, 0});
        OpenMineralChests("ShardChest", Item::MineralKey_1, 3, {48, 12, 0});
        OpenMineralChests("CoreChest", Item::MineralKey_2, 1, {40, 20, 3});
        ledger.Note("keys");
    }

    std::map<std::string, int> bought;  // how often, by offer

private:
    static bool Book(transaction::TransactionV1&& booking) {
        return transaction::TransactionDBManager::Instance().ApplyTransaction(booking);
    }
    static int Count(Item item) { return WalletManager::Instance().GetItemCount(item); }

    template <class Transaction>
    static void Double(Item item) {
        if (const auto boost = BoostManager::Instance().LookupConsumbaleBoostTypeAndDuration(item))
            Book(Transaction(item, boost->Duration.Seconds(), false, FightTime::SwapTimePassed(), false));
    }

    /// False when the player has plenty of the offer's items, or can't use them yet or any more.
    static bool IsWanted(const ShopBundleConfig& offer) {
        constexpr int plenty = 10;
        if (GameProgressManager::Instance().Dimension() < 2 &&
            offer.GetItems(ShopBundleItemCategory::Regular_EP_Doubler).count > 0)
            return false;
        return offer.IsActive() && std::ranges::any_of(offer.Items, [](const ShopBundleConfig::Entry& entry) {
                   const Item item = ShopBundleConfig::GetConsumable(entry.Type);
                   if (item == Item::ShipToken_Advanced || item == Item::ShipToken_Ultimate)
                       return ShipPartBoosterSimulator::IsOfUse(item, engine::ToInteger<int>(entry.Amount));
                   return item == Item::Scrap || Count(item) < plenty;
               });
    }

    /// Always buys the offer that was bought least often, so that the report shows the value of each.
    void BuyOffers() {
        while (true) {
            const ShopBundleConfig* next = nullptr;
            for (const auto& offer : offers)
                if (IsWanted(*offer) && (!next || std::pair(bought[offer->TrackingId], offer->Amount) <
                                                      std::pair(bought[next->TrackingId], next->Amount)))
                    next = offer.get();
            if (!next || !Book(transaction::BuyShopBundleTransaction(*next, false))) return;
            ++bought[next->TrackingId];
        }
    }

    /// First a few bounty rushes for strong bosses, then tokens for ship parts, and rushes again when all
    /// parts are complete. The prices are those of the exchange in the booster shop.
    void ExchangeScrap() {
        constexpr int few = 3;
        ShipPartBoosterSimulator parts;
        while (true) {
            int scrap = 80;
            Item item = Item::BountyRush_x5;
            if (Count(item) > few && parts.UltimateBoosterDrawsLeft() > Count(Item::ShipToken_Ultimate))
                scrap = 150, item = Item::ShipToken_Ultimate;
            if (!Book(transaction::ScrapConverterTransaction(scrap, item, 1, false))) return;
        }
    }

    void Draw(Item token, int price, int (ShipPartBoosterSimulator::*left)(),
              void (ShipPartBoosterSimulator::*draw)()) {
        while (Count(token) >= price) {
            ShipPartBoosterSimulator parts;
            if ((parts.*left)() <= 0) return;
            (parts.*draw)();
            transaction::UseBoosterTransaction booking;
            booking.AddCost(token, price);
            for (const auto& [part, count] : parts.DrawnShipParts()) booking.AddShipPart(part, count);
            if (!Book(std::move(booking))) return;
        }
    }

    void OpenMineralChests(const char* id, Item key, int keys, const std::array<int, 3>& tiers) {
        while (Count(key) >= keys) {
            transaction::BuyMineralChestTransaction_v2 chest(id);
            chest.SetItemCost(key, keys);
            for (size_t tier = 0; tier < tiers.size(); ++tier) {
                const auto shares = SplitMinerals(tiers[tier], engine::TheRandom().Int(0, 99999999));
                for (size_t i = 0; i < shares.size(); ++i)
                    if (shares[i] > 0) chest.AddReward(kMinerals[tier * shares.size() + i], shares[i]);
            }
            if (!Book(std::move(chest))) return;
        }
    }

    std::vector<std::shared_ptr<ShopBundleConfig>> offers;
};

}  // namespace velmora
