#include "online/savegame/PaidGoods.h"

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

/// A list of purchases, in the form in which the backend gets them.
constexpr const char* kFile = "paid-goods.json";

/// Those of an earlier time that couldn't be booked yet. None when the disk refuses to give them now.
std::optional<Json> ReadKept() {
    if (!TheFiles().Exists(kFile)) return Json::List();
    const auto bytes = ReadFile(TheFiles(), kFile);
    if (!bytes) return std::nullopt;
    if (bytes->empty()) return Json::List();  // erased, and back after a power cut
    auto list = Json::Parse({reinterpret_cast<const char*>(bytes->data()), bytes->size()});
    if (list && list->Is(Json::Kind::List)) return list;
    return SetAside(TheFiles(), kFile) ? std::optional(Json::List()) : std::nullopt;
}

/// What the backend doesn't have yet is in the log.
void AddUnsent(Json& list, std::set<std::string>& unknown) {
    auto log = TransactionManager::Instance().GetTransactionReader();
    log.SkipTo(TransactionDBManager::Instance().LatestAckTransaction());
    while (const auto record = unknown.empty() ? nullptr : log.ReadNext()) {
        const auto* purchase = dynamic_cast<const PremiumPurchase*>(record.get());
        if (!purchase || unknown.erase(purchase->TransactionId()) == 0) continue;
        if (const auto json = Json::Parse(record->ToJson())) list.Add(*json);
    }
}

/// The backend had them, and has got another game since. They are what their offer gives today.
void AddForgotten(Json& list, const std::set<std::string>& unknown) {
    for (const auto& bought : TransactionDBManager::Instance().Statistics().shop.BuyedPremiumPackages) {
        const auto item = PremiumShopConfigManager::Instance().GetPremiumShopItemById(bought.pid);
        if (!item || !unknown.contains(bought.transactionId)) continue;
        const auto record =
            PremiumShopManager::MakeTransaction(*item, {.TransactionId = bought.transactionId});
        if (const auto json = Json::Parse(record.ToJson())) list.Add(*json);
    }
}

/// The store's numbers of what this game has and the other one hasn't.
std::set<std::string> FindUnknown(const transaction::db::Statistics& next) {
    std::set<std::string> unknown;
    for (const auto& bought : TransactionDBManager::Instance().Statistics().shop.BuyedPremiumPackages)
        if (!next.shop.HasTransactionId(bought.transactionId)) unknown.insert(bought.transactionId);
    unknown.erase("");
    unknown.erase(transaction::kLegacyPurchase);
    return unknown;
}

/// False when it has to wait for the next start.
bool BookAgain(const Json& purchase) {
    TransactionDBManager& database = TransactionDBManager::Instance();
    const auto record =
        TransactionV1Manager::Instance().Make(static_cast<TransactionV1Type>(purchase["cmd"].Int()));
    auto* goods = dynamic_cast<PremiumPurchase*>(record.get());
    if (!goods || !record->fromJson(purchase.Write())) {
        engine::LogError("A purchase can't be booked again");
        return true;
    }
    if (database.Statistics().shop.HasTransactionId(goods->TransactionId())) return true;
    goods->MarkTold();
    engine::LogInfo("Paid for in another game, and booked again", goods->TransactionId());
    return database.ApplyTransaction(*record);
}

}  // namespace

bool KeepPaidGoods(const transaction::db::Statistics& next, bool isSameAccount) {
    std::set<std::string> unknown = FindUnknown(next);
    if (unknown.empty()) return true;
    auto list = ReadKept();
    if (!list) return false;
    const size_t before = list->Items().size();
    AddUnsent(*list, unknown);
    if (isSameAccount) AddForgotten(*list, unknown);
    if (list->Items().size() == before) return true;
    return ReplaceFile(TheFiles(), kFile, engine::BytesOf(list->Write())) && TheFiles().Sync(kFile);
}

void BookKeptGoods() {
    if (!TheFiles().Exists(kFile)) return;
    const auto kept = ReadKept();
    if (kept && std::ranges::all_of(kept->Items(), BookAgain) &&
        TransactionDBManager::Instance().SyncTransactions())
        EraseFile(TheFiles(), kFile);
}

}  // namespace velmora::savegame
