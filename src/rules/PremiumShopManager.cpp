/*
 * Carries a real-money purchase from the request to the booked goods. InitCo registers the items
 * with the purchase service, whose callback stores the controller that prices and purchases need.
 * Purchase remembers the awaited product and hands over a payload with the promised dark matter;
 * the store later answers through ProcessPurchase or OnPurchaseFailed. ProcessPurchase returns
 * Complete only after Book has found the transaction recorded and saved, and otherwise Pending.
 * The buying field links the answers to the waiting player and is empty when nobody waits.
 */
#include "rules/PremiumShopManager.h"

#include <algorithm>
#include <cmath>

#include "actions/PremiumPurchaseTransactions.h"
#include "core/config/ship/ShipPartConfig.h"
#include "core/config/shop/PremiumShopItemConfig.h"
#include "engine/EnumNames.h"
#include "engine/Json.h"
#include "engine/Log.h"
#include "engine/Numbers.h"
#include "gamedb/TransactionDBManager.h"
#include "gamedb/model/Statistics.h"
#include "rules/BoostManager.h"
#include "rules/Deliveries.h"
#include "rules/PaidGoods.h"
#include "rules/PremiumShopConfigManager.h"
#include "rules/PromotionManager.h"
#include "rules/WalletManager.h"

namespace velmora {

using engine::Json;
using engine::ToInteger;
using transaction::PremiumPurchaseTransaction_v5;
using transaction::TransactionDBManager;

namespace {

constexpr std::string_view kPayload = "sd-purchase";

double DarkMatterIn(const PremiumShopItemConfig& item) {
    return item.IsDarkMatterPackage()
               ? BoostManager::Instance().GetDarkMatterAmountForPackages(item.GetDarkMatterUpgradeCount())
               : 0;
}

/// A text that the store keeps with the order. It holds the dark matter that the player was promised, since
/// the pack may contain less when it is delivered, if the player has spent dark matter meanwhile.
std::string PayloadOf(const PremiumShopItemConfig& item) {
    std::string payload(kPayload);
    // A promise of 250 is appended after a space, as in "sd-purchase 250". PromisedDarkMatter cuts
    // the prefix off again, so both must change together.
    if (item.IsDarkMatterPackage()) payload += " " + engine::NumberText(DarkMatterIn(item));
    return payload;
}

/// The dark matter that the player was promised; 0 when the purchase wasn't started by this game.
double PromisedDarkMatter(const StorePurchase& purchase) {
    // An unreadable receipt becomes an empty Json instead of an error, so the purchase still gets
    // its other goods.
    const Json receipt = Json::Parse(purchase.Receipt).value_or(Json());
    const std::string& payload = receipt["developerPayload"].Text();
    if (!payload.starts_with(kPayload)) return 0;
    return Json::Parse(payload.substr(kPayload.size())).value_or(Json()).Double();
}

/// All that the player gets for the money.
Rewards GoodsOf(const PremiumShopItemConfig& item, const StorePurchase& purchase) {
    Rewards goods;
    if (item.GetCrystals() > 0) goods.push_back({Currency::Crystals, item.GetCrystals()});
    for (const auto& entry : item.GetItems()) goods.push_back({entry.Type, entry.Amount});
    for (const auto& entry : item.GetShipParts()) goods.push_back({entry.ShipPart.get(), 1.0 * entry.Amount});
    for (const auto& entry : item.GetEnergy()) goods.push_back({entry.Type, 1.0 * entry.Amount});
    // The larger amount counts: if 250 was promised and the package is now worth 180, the player
    // gets 250.
    if (const double darkMatter = std::max(DarkMatterIn(item), PromisedDarkMatter(purchase)); darkMatter > 0)
        goods.push_back({Currency::DarkMatter, darkMatter});
    if (item.GetPremiumBoostType() != PermanentPremiumBoostType::None)
        goods.push_back({item.GetPremiumBoostType()});
    return goods;
}

}  // namespace

PremiumPurchaseTransaction_v5 PremiumShopManager::MakeTransaction(const PremiumShopItemConfig& item,
                                                                  const StorePurchase& purchase) {
    PremiumPurchaseTransaction_v5 transaction(PremiumPurchaseTransaction_v5::AppStoreId::GooglePlay, item.Id,
                                              purchase.Product.StoreSpecificId, purchase.TransactionId,
                                              purchase.Receipt, engine::TheClock().UtcNow());
    // The price is booked in hundredths. It is rounded first because 4.99 * 100 may land just
    // below 499 in floating point, and plain truncation would give 498.
    transaction.SetCurrency(purchase.Product.IsoCurrencyCode,
                            ToInteger<int32_t>(std::round(purchase.Product.LocalizedPrice * 100)));
    for (const Reward& reward : GoodsOf(item, purchase)) transaction.Add(reward);
    return transaction;
}

// ---- the store opens ----

engine::Routine PremiumShopManager::InitCo() {
    std::vector<RegisteredProduct> products;
    for (const auto& item : PremiumShopConfigManager::Instance().ShopItems())
        products.push_back({item->Id,
                            {{"GooglePlay", item->GooleId},
                             {"AppleAppStore", item->AppleId},
                             {"AmazonApps", item->AmazonId}}});
    // Without a purchase service no callback comes, storeController stays null and Purchase fails
    // with ProductUnavailable.
    if (PurchaseService::Current) PurchaseService::Current->Initialize(std::move(products), this);
    co_await engine::EndOfFrame{};
}

void PremiumShopManager::OnInitialized(PurchaseService& service) {
    // Set before the event, so listeners can already ask for products and prices.
    storeController = &service;
    StoreInitialized();
}

void PremiumShopManager::OnInitializeFailed(InitializationFailureReason reason) {
    engine::LogWarning("Store not initialized: " + std::string(engine::EnumName(reason)));
}

const StoreProduct* PremiumShopManager::GetStoreProduct(const PremiumShopItemConfig& item) const {
    return storeController ? storeController->FindProduct(item.Id) : nullptr;
}

// ---- a purchase ----

void PremiumShopManager::Purchase(const PremiumShopItemConfig& item) {
    // The screen waits for an event, even if there is nothing to buy.
    if (!GetStoreProduct(item)) return Fail(PurchaseFailureReason::ProductUnavailable);
    // Set before the call, so that an answer arriving during it is already recognized as awaited.
    buying = item.Id;
    storeController->InitiatePurchase(item.Id, PayloadOf(item));
}

void PremiumShopManager::OnPurchaseFailed(const std::string&, PurchaseFailureReason reason) { Fail(reason); }

void PremiumShopManager::Fail(PurchaseFailureReason reason) {
    engine::LogInfo("purchase failed! " + std::string(engine::EnumName(reason)));
    // Cleared before the event, since a listener may start the next purchase at once and its
    // product must not be wiped.
    buying.clear();
    PurchaseFailed(reason);
}

PurchaseProcessingResult PremiumShopManager::ProcessPurchase(const StorePurchase& purchase) {
    const auto item = PremiumShopConfigManager::Instance().GetPremiumShopItemById(purchase.Product.Id);
    if (!item)
        engine::LogError("The store delivers a product that the game doesn't know", purchase.Product.Id);
    // False for a purchase delivered without a waiting player, such as one that arrives after
    // StopWaiting. A pending result then raises no event, but success is still announced.
    const bool isAwaited = buying == purchase.Product.Id;
    if (!item || !Book(*item, purchase)) {
        engine::LogInfo("Pending!");
        if (isAwaited) Fail(PurchaseFailureReason::ExistingPurchasePending);
        return PurchaseProcessingResult::Pending;
    }
    engine::LogInfo("Completed!");
    if (isAwaited) buying.clear();
    PurchaseSucceeded(*item);
    return PurchaseProcessingResult::Complete;
}

bool PremiumShopManager::Book(const PremiumShopItemConfig& item, const StorePurchase& purchase) {
    TransactionDBManager& database = TransactionDBManager::Instance();
    // Worked out before the transaction is applied, because the dark matter in a package can
    // depend on what the player owns; afterwards the delivered goods could differ from the booked
    // ones.
    const Rewards goods = GoodsOf(item, purchase);
    auto record = MakeTransaction(item, purchase);
    if (database.ApplyTransaction(record)) Deliveries::Instance().Add(goods);
    PromotionManager::Instance().CheckActivePromotion();
    // Checks the record itself rather than the result above, so a purchase booked earlier also
    // counts. The save must succeed too; on false ProcessPurchase reports Pending.
    if (!database.Statistics().shop.HasTransactionId(purchase.TransactionId) || !database.SaveNow())
        return false;
    savegame::KeepReceipt(record);
    return true;
}

}  // namespace velmora
