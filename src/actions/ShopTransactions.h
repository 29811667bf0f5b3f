#pragma once

// Purchases for the game's own money and items: bundles of the booster shop, and mineral chests.

#include <string>

#include "actions/Booking.h"
#include "gamedb/TransactionFields.h"

namespace velmora {
class ShopBundleConfig;
}

namespace velmora::transaction {

class BuyShopBundleTransaction : public TransactionOf<BuyShopBundleTransaction> {
public:
    BuyShopBundleTransaction() = default;
    BuyShopBundleTransaction(const ShopBundleConfig& bundle, bool withEvent);

    void Fields(auto& f) {
        f("sid", shopBundleId), f("cu", costCurrency), f("co", costAmount), f("it", Pairs(items, "t", "co"));
    }
    bool CheckPreConditions(const TransactionDB& db) const override;
    void Apply(TransactionDB& db, bool reApply) override;

private:
    std::string shopBundleId;
    Currency costCurrency = Currency::Credits;
    double costAmount = 0;
    ItemCounts items;
    bool withEvent = false;
};

/// What is paid for a mineral chest, and the minerals in it.
class MineralChest {
public:
    enum class PaymentTypes { Timed, Item, Crystals };

    void SetItemCost(ConsumableItemType item, double amount) {
        PaymentType = PaymentTypes::Item;
        CostItemType = item;
        CostAmount = amount;
    }
    void AddReward(ConsumableItemType item, int amount) { Rewards[item] += amount; }

protected:
    bool CanPay(const TransactionDB& db) const;
    void Open(TransactionDB& db) const;

    std::string TrackingId;
    PaymentTypes PaymentType = PaymentTypes::Timed;
    ConsumableItemType CostItemType{};
    double CostAmount = 0;
    ItemCounts Rewards;
};

class BuyMineralChestTransaction_v2 : public TransactionOf<BuyMineralChestTransaction_v2>,
                                      public MineralChest {
public:
    BuyMineralChestTransaction_v2() = default;
    explicit BuyMineralChestTransaction_v2(const std::string& chestId) {
        TrackingId = "MineralChest_" + chestId;
    }

    void Fields(auto& f) {
        f("id", TrackingId), f("pt", PaymentType), f("cit", CostItemType), f("ca", CostAmount);
        f("re", Rewards);
    }
    bool CheckPreConditions(const TransactionDB& db) const override { return CanPay(db); }
    void Apply(TransactionDB& db, bool) override { Open(db); }
};

/// Only read from old records: some chests were free after a waiting time.
class BuyMineralChestTransaction : public TransactionOf<BuyMineralChestTransaction>, public MineralChest {
public:
    void SetTimeCost(engine::DateTime time) {
        PaymentType = PaymentTypes::Timed;
        openedAt = time;
    }

    void Fields(BinaryFields& f) { f(TrackingId, PaymentType, openedAt, CostItemType, CostAmount, Rewards); }
    /// The time it was opened has no key: "ts" is the record's own time.
    void Fields(JsonFields& f) {
        f("id", TrackingId), f("pt", PaymentType), f("cit", CostItemType), f("ca", CostAmount);
        f("re", Rewards);
    }
    bool CheckPreConditions(const TransactionDB& db) const override;
    void Apply(TransactionDB& db, bool) override { Open(db); }

private:
    engine::DateTime openedAt;
};

}  // namespace velmora::transaction
