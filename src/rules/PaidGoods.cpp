#include "rules/PaidGoods.h"

#include <algorithm>
#include <memory>
#include <optional>
#include <set>

#include "actions/MigrationTransactions.h"
#include "actions/PremiumPurchaseTransactions.h"
#include "engine/Json.h"
#include "engine/Log.h"
#include "engine/Platform.h"
#include "engine/SafeFiles.h"
#include "gamedb/SaveGameManager.h"
#include "gamedb/TransactionDBManager.h"
#include "gamedb/TransactionV1Manager.h"
#include "gamedb/model/Statistics.h"
#include "rules/PremiumShopConfigManager.h"
#include "rules/PremiumShopManager.h"

namespace velmora::savegame {

using engine::Json;
using engine::TheFiles;
using transaction::PremiumPurchase;
using transaction::TransactionDBManager;
using transaction::TransactionManager;
using transaction::TransactionV1Manager;
using transaction::TransactionV1Type;

namespace {

// Both are lists of purchases, in the form in which the backend gets them.
constexpr const char* kFile = "paid-goods.json";  // to be booked in the next game
constexpr const char* kReceipts = "receipts.json";
constexpr float kSecondsBetweenTries = 10;

/// None when the file can't be read now.
std::optional<Json> ReadPurchases(const char* file) {
    if (!TheFiles().Exists(file)) return Json::List();
    const auto bytes = ReadFile(TheFiles(), file);
    if (!bytes) return std::nullopt;
    if (bytes->empty()) return Json::List();  // erased, but restored by a power cut
    auto list = Json::Parse(engine::AsText(*bytes));
    if (list && list->Is(Json::Kind::List)) return list;
    return SetAside(TheFiles(), file) ? std::optional(Json::List()) : std::nullopt;
}

bool WritePurchases(const char* file, const Json& list) {
    return ReplaceFile(TheFiles(), file, engine::BytesOf(list.Write())) && TheFiles().Sync(file);
}

const Json* Find(const Json& purchases, const std::string& transactionId) {
    const auto found = std::ranges::find_if(
        purchases.Items(), [&](const Json& purchase) { return purchase["tid"].Text() == transactionId; });
    return found == purchases.Items().end() ? nullptr : &*found;
}

/// Adds purchases that the backend hasn't confirmed yet, from the log.
void AddUnconfirmed(Json& list, std::set<std::string>& unknown) {
    auto log = TransactionManager::Instance().GetTransactionReader();
    log.SkipTo(TransactionDBManager::Instance().LatestAckTransaction());
    while (const auto record = unknown.empty() ? nullptr : log.ReadNext()) {
        const auto* purchase = dynamic_cast<const PremiumPurchase*>(record.get());
        if (!purchase || unknown.erase(purchase->TransactionId()) == 0) continue;
        if (const auto json = Json::Parse(record->ToJson())) list.Add(*json);
    }
}

/// A purchase with its offer's contents of today, for one that was made on another device.
std::optional<Json> Rebuild(const transaction::db::Statistics::ShopStats::PremiumPackageData& bought) {
    const auto item = PremiumShopConfigManager::Instance().GetPremiumShopItemById(bought.pid);
    if (!item) return std::nullopt;
    StorePurchase purchase;
    purchase.TransactionId = bought.transactionId;
    return Json::Parse(PremiumShopManager::MakeTransaction(*item, purchase).ToJson());
}

/// Adds purchases that the backend has confirmed, for when its copy of the game is lost, too.
void AddConfirmed(Json& list, const std::set<std::string>& unknown) {
    const Json receipts = ReadPurchases(kReceipts).value_or(Json::List());
    for (const auto& bought : TransactionDBManager::Instance().Statistics().shop.BuyedPremiumPackages) {
        if (!unknown.contains(bought.transactionId)) continue;
        const Json* receipt = Find(receipts, bought.transactionId);
        const auto purchase = receipt ? std::optional(*receipt) : Rebuild(bought);
        if (purchase)
            list.Add(*purchase);
        else
            engine::LogError("The content of this purchase is unknown: " + bought.pid, bought.transactionId);
    }
}

/// The store's transaction ids of the purchases that this game has and the other one hasn't.
std::set<std::string> FindUnknown(const transaction::db::Statistics& next) {
    std::set<std::string> unknown;
    for (const auto& bought : TransactionDBManager::Instance().Statistics().shop.BuyedPremiumPackages)
        if (!next.shop.HasTransactionId(bought.transactionId)) unknown.insert(bought.transactionId);
    unknown.erase("");
    unknown.erase(transaction::kLegacyPurchase);
    return unknown;
}

/// False when it can't be booked now, and must be tried again.
bool BookAgain(const Json& purchase) {
    TransactionDBManager& database = TransactionDBManager::Instance();
    const auto record =
        TransactionV1Manager::Instance().Make(static_cast<TransactionV1Type>(purchase["cmd"].Int()));
    auto* goods = dynamic_cast<PremiumPurchase*>(record.get());
    if (!goods || !record->fromJson(purchase.Write())) {
        engine::LogError("The record of a purchase is invalid, so it can't be booked again");
        return true;
    }
    if (database.Statistics().shop.HasTransactionId(goods->TransactionId())) return true;
    goods->Renew(engine::TheClock().UtcNow());
    if (!database.ApplyTransaction(*record)) return false;
    engine::LogInfo("This purchase was paid for in another game, and is booked again",
                    goods->TransactionId());
    return true;
}

bool BookAll() {
    TransactionDBManager& database = TransactionDBManager::Instance();
    if (!database.IsReady()) return false;  // the saved game is just being replaced
    const auto kept = ReadPurchases(kFile);
    return kept && std::ranges::all_of(kept->Items(), BookAgain) && database.SaveNow();
}

}  // namespace

void KeepReceipt(const transaction::PremiumPurchaseTransaction_v5& purchase) {
    auto receipts = ReadPurchases(kReceipts);
    auto json = Json::Parse(purchase.ToJson());
    if (!receipts || !json || Find(*receipts, purchase.TransactionId())) return;
    json->Set("re", "");  // the store's receipt is long, and doesn't list the goods
    receipts->Add(std::move(*json));
    if (!WritePurchases(kReceipts, *receipts))
        engine::LogWarning("The receipt can't be stored", purchase.TransactionId());
}

bool KeepPaidGoods(const transaction::db::Statistics& next, bool isLastCopy) {
    std::set<std::string> unknown = FindUnknown(next);
    if (unknown.empty()) return true;
    auto list = ReadPurchases(kFile);
    if (!list) return false;
    const size_t before = list->Items().size();
    AddUnconfirmed(*list, unknown);
    if (isLastCopy) AddConfirmed(*list, unknown);
    if (list->Items().size() == before) return true;
    return WritePurchases(kFile, *list);
}

void BookKeptGoods() {
    if (!TheFiles().Exists(kFile)) return;
    if (BookAll())
        EraseFile(TheFiles(), kFile);
    else
        SaveGameManager::Instance().AddDelayedStoreJob(
            SaveGameAspect::Currencies, engine::Callback<>::Of<&BookKeptGoods>(), kSecondsBetweenTries);
}

}  // namespace velmora::savegame
