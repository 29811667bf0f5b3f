#include "rules/PremiumShopManager.h"

#include <cmath>

#include "actions/PremiumPurchaseTransactions.h"
#include "core/config/ship/ShipPartConfig.h"
#include "core/config/shop/PremiumShopItemConfig.h"
#include "engine/EnumNames.h"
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

using engine::ToInteger;
using transaction::PremiumPurchaseTransaction_v5;
using transaction::TransactionDBManager;

PremiumPurchaseTransaction_v5 PremiumShopManager::MakeTransaction(const PremiumShopItemConfig& item,
                                                                  const StorePurchase& purchase) {
    PremiumPurchaseTransaction_v5 transaction(PremiumPurchaseTransaction_v5::AppStoreId::GooglePlay, item.Id,
                                              purchase.Product.StoreSpecificId, purchase.TransactionId,
                                              purchase.Receipt, engine::TheClock().UtcNow());
    transaction.SetCurrency(purchase.Product.IsoCurrencyCode,
                            ToInteger<int32_t>(std::round(purchase.Product.LocalizedPrice * 100)));
    for (const Reward& reward : GoodsOf(item)) transaction.Add(reward);
    return transaction;
}

Rewards PremiumShopManager::GoodsOf(const PremiumShopItemConfig& item) {
    Rewards goods;
    if (item.GetCrystals() > 0) goods.push_back({Currency::Crystals, item.GetCrystals()});
    for (const auto& entry : item.GetItems()) goods.push_back({entry.Type, entry.Amount});
    for (const auto& entry : item.GetShipParts()) goods.push_back({entry.ShipPart.get(), 1.0 * entry.Amount});
    for (const auto& entry : item.GetEnergy()) goods.push_back({entry.Type, 1.0 * entry.Amount});
    if (item.IsDarkMatterPackage())
        goods.push_back({Currency::DarkMatter, BoostManager::Instance().GetDarkMatterAmountForPackages(
                                                   item.GetDarkMatterUpgradeCount())});
    if (item.GetPremiumBoostType() != PermanentPremiumBoostType::None)
        goods.push_back({item.GetPremiumBoostType()});
    return goods;
}

// ---- the store opens ----

engine::Routine PremiumShopManager::InitCo() {
    std::vector<RegisteredProduct> products;
    for (const auto& item : PremiumShopConfigManager::Instance().ShopItems())
        products.push_back({item->Id,
                            {{"GooglePlay", item->GooleId},
                             {"AppleAppStore", item->AppleId},
                             {"AmazonApps", item->AmazonId}}});
    if (PurchaseService::Current) PurchaseService::Current->Initialize(std::move(products), this);
    co_await engine::EndOfFrame{};
}

void PremiumShopManager::OnInitialized(PurchaseService& service) {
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
    // The screen waits for an answer, also where there is nothing to buy.
    if (!GetStoreProduct(item)) return Fail(PurchaseFailureReason::ProductUnavailable);
    buying = item.Id;
    storeController->InitiatePurchase(item.Id, "sd-purchase");
}

void PremiumShopManager::OnPurchaseFailed(const std::string&, PurchaseFailureReason reason) { Fail(reason); }

void PremiumShopManager::Fail(PurchaseFailureReason reason) {
    engine::LogInfo("purchase failed! " + std::string(engine::EnumName(reason)));
    buying.clear();
    PurchaseFailed(reason);
}

PurchaseProcessingResult PremiumShopManager::ProcessPurchase(const StorePurchase& purchase) {
    const auto item = PremiumShopConfigManager::Instance().GetPremiumShopItemById(purchase.Product.Id);
    if (item) {
        const Rewards goods = GoodsOf(*item);
        auto record = MakeTransaction(*item, purchase);
        // Refused when it was booked before: the store may not have heard of that.
        if (TransactionDBManager::Instance().ApplyTransaction(record)) Deliveries::Instance().Add(goods);
        if (IsBooked(purchase)) savegame::KeepReceipt(record);
        PromotionManager::Instance().CheckActivePromotion();
    } else {
        engine::LogError("The store delivers a product that the game doesn't know", purchase.Product.Id);
    }
    const bool isAwaited = buying == purchase.Product.Id;
    if (!item || !IsBookedForGood(purchase)) {
        engine::LogInfo("Pending!");
        if (isAwaited) Fail(PurchaseFailureReason::ExistingPurchasePending);
        return PurchaseProcessingResult::Pending;
    }
    engine::LogInfo("Completed!");
    if (isAwaited) buying.clear();
    PurchaseSucceeded(*item);
    return PurchaseProcessingResult::Complete;
}

bool PremiumShopManager::IsBooked(const StorePurchase& purchase) {
    return TransactionDBManager::Instance().Statistics().shop.HasTransactionId(purchase.TransactionId);
}

bool PremiumShopManager::IsBookedForGood(const StorePurchase& purchase) {
    return IsBooked(purchase) && TransactionDBManager::Instance().SyncTransactions();
}

}  // namespace velmora
