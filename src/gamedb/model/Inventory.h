#pragma once

// What the player owns: money, items, energies and friends; also the settings, and which promotions ran.

#include <string>
#include <vector>

#include "core/ItemTypes.h"
#include "gamedb/DatabasePart.h"
#include "gamedb/RecordFields.h"
#include "gamedb/model/InventoryEnergy.h"
#include "gamedb/model/InventoryFriends.h"

namespace velmora::transaction::db {

/// Balances. Transactions add to them and subtract from them directly.
struct Currencies {
    double Credits = 0;
    double DarkMatter = 0;
    double CollectedDarkMatter = 0;  // in this dimension; paid out at the next jump
    double Crystals = 0;

    /// After years of play a balance could exceed the range of double, and an infinite balance could never be
    /// spent again. So no income is larger than this, which leaves room for doubling and adding up.
    static constexpr double kMostIncome = 1e300;

    void Fields(BinaryFields& f);
    void Fields(JsonFields& f);
};

class ConsumableInventory {
public:
    int GetItemCount(ConsumableItemType type) const { return consumableItemInventory.Get(type); }
    void AddItemToInventory(ConsumableItemType type, int amount) { consumableItemInventory[type] += amount; }
    void SetItemCount(ConsumableItemType type, int count) { consumableItemInventory[type] = count; }
    /// False, and nothing taken, when there are fewer than that.
    bool ReduceItemCount(ConsumableItemType type, int amount);

    void Fields(BinaryFields& f);
    void Fields(JsonFields& f);

private:
    OrderedMap<ConsumableItemType, int32_t> consumableItemInventory;
};

/// A promotion that runs now. `PromotionManager::PromotionState` is an alias.
struct PromotionState {
    std::string PromotionId;
    engine::DateTime Started;
    engine::DateTime End;

    void Fields(BinaryFields& f);
    void Fields(JsonFields& f);
};

class Inventory : public DatabasePart {
public:
    class Settings {
    public:
        void Set(const std::string& key, GenericValue value) { data[key] = std::move(value); }
        /// Also returns the fallback when the value has another type.
        template <class T>
        T Get(const std::string& key, T fallback) const {
            return ValueOr(data.Find(key), std::move(fallback));
        }

        void Fields(BinaryFields& f);
        void Fields(JsonFields& f);

    private:
        OrderedMap<std::string, GenericValue> data;
    };

    class Promo {
    public:
        /// The moment at which the player wanted to see no more promotions that day; zero when they may come.
        engine::DateTime DontShowPopupToday;

        const std::vector<PromotionState>& Active() const { return active; }
        /// How often promotions were started: all of them, or one.
        int GetPromotionCount() const { return SumOf(counts); }
        int GetPromotionCount(const std::string& id) const { return counts.Get(id); }
        /// When it last ended or will end; 1970-01-01 when it never ran.
        engine::DateTime GetPromotionTime(const std::string& id) const;
        /// The promotion has no end unless `end` is later than `start`.
        void ActivatePromo(const std::string& id, engine::DateTime start, engine::DateTime end);
        void DeactivatePromo(const std::string& id, engine::DateTime time);

        void Fields(BinaryFields& f);
        void Fields(JsonFields& f);

    private:
        OrderedMap<std::string, engine::DateTime> dates;
        OrderedMap<std::string, int32_t> counts;
        std::vector<PromotionState> active;
    };

    db::Currencies Currencies;
    ConsumableInventory Consumables;
    Settings settings;
    Promo promo;
    InventoryFriends friends;
    InventoryEnergy energy;

    void Fields(BinaryFields& f) override;
    void Fields(JsonFields& f) override;
};

}  // namespace velmora::transaction::db
