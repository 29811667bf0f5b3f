#pragma once

// Gifts that come with a message from the developers. The record also acknowledges the message, so that it is
// never paid twice. Each version added one more kind of gift.

#include <algorithm>
#include <string>
#include <vector>

#include "actions/Booking.h"
#include "core/BoostTypes.h"
#include "gamedb/TransactionFields.h"

namespace velmora::transaction {

/// The fields of all versions of the record.
class DeveloperGift {
protected:
    bool IsNew(const TransactionDB& db) const;
    void Give(TransactionDB& db) const;

    double crystals = 0, darkMatter = 0;
    ItemCounts items;
    std::vector<PermanentPremiumBoostType> premiumBoosts;
    OrderedMap<EnergyTypes, int32_t> energy;
    engine::DateTime energyTime;
    std::string messageId;
    bool withEvent = false;
};

template <class Self, int kVersion>
class DevMsgOf : public TransactionOf<Self>, public DeveloperGift {
public:
    explicit DevMsgOf(std::string msgId = {}, bool withEvent = false) {
        messageId = std::move(msgId);
        this->withEvent = withEvent;
    }
    void AddCrystals(double amount) { crystals += amount; }
    void AddDarkMatter(double amount) { darkMatter += amount; }
    void AddItem(ConsumableItemType item, int amount) { items[item] += amount; }
    void AddPremiumBoost(PermanentPremiumBoostType boost) requires(kVersion >= 2) {
        if (std::ranges::find(premiumBoosts, boost) == premiumBoosts.end()) premiumBoosts.push_back(boost);
    }
    void Addenergy(EnergyTypes type, int amount, engine::DateTime utcNow) requires(kVersion >= 3) {
        energy[type] += amount;
        energyTime = utcNow;
    }

    void Fields(auto& f) {
        f("cr", crystals), f("dm", darkMatter), f("it", Pairs(items, "it", "co"));
        if (kVersion >= 2) f("pb", premiumBoosts);
        if (kVersion >= 3) f("en", Pairs(energy, "it", "co")), f("etime", energyTime);
        f("id", messageId);
    }
    bool CheckPreConditions(const TransactionDB& db) const override { return IsNew(db); }
    void Apply(TransactionDB& db, bool) override { Give(db); }
};

class DevMsgTransaction_v3 : public DevMsgOf<DevMsgTransaction_v3, 3> {
public:
    using DevMsgOf::DevMsgOf;
};

// Only read from old records.
class DevMsgTransaction : public DevMsgOf<DevMsgTransaction, 1> {
public:
    using DevMsgOf::DevMsgOf;
};
class DevMsgTransaction_v2 : public DevMsgOf<DevMsgTransaction_v2, 2> {
public:
    using DevMsgOf::DevMsgOf;
};

}  // namespace velmora::transaction
