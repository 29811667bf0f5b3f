#pragma once

// Purchases for real money. A record carries everything that was bought, so a replay gives the same goods,
// also after the shop has changed. Each version added some fields.

#include <string>

#include "actions/Booking.h"
#include "core/BoostTypes.h"
#include "gamedb/TransactionFields.h"

namespace velmora::transaction {

/// The fields of all versions of the record.
class PremiumPurchase {
public:
    enum class AppStoreId { Editor, iTunes, GooglePlay };

    PremiumPurchase() = default;
    PremiumPurchase(AppStoreId storeId, std::string pid, std::string storePid, std::string transactionId,
                    std::string receipt, engine::DateTime utcNow)
        : storeId(storeId),
          pid(std::move(pid)),
          storePid(std::move(storePid)),
          transactionId(std::move(transactionId)),
          receipt(std::move(receipt)),
          purchaseTime(utcNow) {}

    /// The store's unique id of the purchase. Empty in the oldest records.
    const std::string& TransactionId() const { return transactionId; }
    /// For a purchase that was already booked in a saved game which has been replaced since. It isn't
    /// reported as a purchase again, and its energy is added as of now.
    void Renew(engine::DateTime utcNow) { isTold = true, purchaseTime = utcNow; }

protected:
    bool IsBooked(const TransactionDB& db) const;
    void Book(TransactionDB& db, engine::DateTime recordTime) const;

    AppStoreId storeId = AppStoreId::Editor;
    std::string pid;       // the game's own name of the offer
    std::string storePid;  // the store's
    std::string transactionId;
    std::string receipt;
    double crystals = 0, darkMatter = 0;
    ItemCounts items;
    OrderedMap<EnergyTypes, int32_t> energy;
    FragmentCounts fragments;
    engine::DateTime purchaseTime;  // UTC; old records hold the local time
    PermanentPremiumBoostType premiumBoost = PermanentPremiumBoostType::None;
    std::string trackingCurrency;
    int32_t trackingPrice = 0;  // in hundredths
    bool isTold = false;        // PurchaseBooked was raised before; not stored
};

template <class Self, int kVersion>
class PremiumPurchaseOf : public TransactionOf<Self>, public PremiumPurchase {
public:
    using PremiumPurchase::PremiumPurchase;

    void Fields(BinaryFields& f) {
        f(storeId, pid, storePid, transactionId, crystals, darkMatter, items);
        if (kVersion >= 4) f(energy);
        if (kVersion >= 5) f(fragments);
        if (kVersion >= 4) f(purchaseTime);
        if (kVersion >= 2) f(premiumBoost);
        f(receipt);
        if (kVersion >= 3) f(trackingCurrency, trackingPrice);
    }
    void Fields(JsonFields& f) {
        f("sid", storeId), f("pid", pid), f("spid", storePid), f("tid", transactionId), f("re", receipt);
        f("cr", crystals), f("dm", darkMatter), f("it", Pairs(items, "it", "co"));
        if (kVersion >= 4) f("en", Pairs(energy, "it", "co"));
        if (kVersion >= 5) f("fr", fragments);
        if (kVersion >= 2) f("pb", premiumBoost);
        f.Copy("time", engine::DateTime(this->timestamp));
        if (kVersion >= 4) f("etime", purchaseTime);
        f.Copy("serverState", std::string("<UNKNOWN>"));
        if (kVersion >= 3) f("tc", trackingCurrency), f("tp", trackingPrice);
    }
    void Apply(TransactionDB& db, bool) override { Book(db, engine::DateTime(this->timestamp)); }
};

class PremiumPurchaseTransaction_v5 : public PremiumPurchaseOf<PremiumPurchaseTransaction_v5, 5> {
public:
    using PremiumPurchaseOf::PremiumPurchaseOf;
    void AddCrystals(double amount) { crystals += amount; }
    void AddDarkMatter(double amount) { darkMatter += amount; }
    void AddItenm(ConsumableItemType item, int amount) { items[item] += amount; }
    void AddEnergy(EnergyTypes type, int amount) { energy[type] += amount; }
    void AddFragments(const std::string& id, int amount) { fragments[id] += amount; }
    void SetPremiumBoost(PermanentPremiumBoostType boost) { premiumBoost = boost; }
    /// False for credits, which aren't sold for real money.
    bool Add(const Reward& reward);
    /// The price in hundredths of the currency, rounded: 4.99 is 499.
    void SetCurrency(std::string currency, int amount) {
        trackingCurrency = std::move(currency);
        trackingPrice = amount;
    }

    /// A store delivers a purchase again until it is confirmed, so one that is booked already is refused.
    bool CheckPreConditions(const TransactionDB& db) const override { return !IsBooked(db); }
    void Apply(TransactionDB& db, bool reApply) override;
};

// Only read from old records.

class PremiumPurchaseTransaction : public PremiumPurchaseOf<PremiumPurchaseTransaction, 1> {
public:
    void Apply(TransactionDB& db, bool reApply) override;
};
class PremiumPurchaseTransaction_v2 : public PremiumPurchaseOf<PremiumPurchaseTransaction_v2, 2> {};
class PremiumPurchaseTransaction_v3 : public PremiumPurchaseOf<PremiumPurchaseTransaction_v3, 3> {};
class PremiumPurchaseTransaction_v4 : public PremiumPurchaseOf<PremiumPurchaseTransaction_v4, 4> {};

}  // namespace velmora::transaction
