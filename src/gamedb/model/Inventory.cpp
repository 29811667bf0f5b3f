/*
 * Defines how the parts of the inventory are stored, and the rules for taking items and for
 * starting and ending promotions. Each part has one Fields for the binary form, where order and
 * version decide, and one for JSON, where names do. Inventory calls them for its parts.
 */
#include "gamedb/model/Inventory.h"

#include <algorithm>

#include "core/DateTimeUtil.h"

using engine::DateTime;

namespace velmora::transaction::db {

void Currencies::Fields(BinaryFields& f) {
    f.Version(1);
    f(Credits, DarkMatter, CollectedDarkMatter, Crystals);
}

void Currencies::Fields(JsonFields& f) {
    f("credits", Credits), f("crystals", Crystals);
    f("darkMatter", DarkMatter), f("collectedDarkMatter", CollectedDarkMatter);
}

// With 3 items, taking 5 changes nothing and returns false; taking 3 leaves an entry with 0.
bool ConsumableInventory::ReduceItemCount(ConsumableItemType type, int amount) {
    if (GetItemCount(type) < amount) return false;
    if (int32_t* count = consumableItemInventory.Find(type)) *count -= amount;
    return true;
}

void ConsumableInventory::Fields(BinaryFields& f) {
    f.Version(1);
    f(consumableItemInventory);
}

void ConsumableInventory::Fields(JsonFields& f) { f("data", consumableItemInventory); }

// Has no version of its own, so a change to these fields needs a new version in Promo, which
// stores the list.
void PromotionState::Fields(BinaryFields& f) { f(PromotionId, Started, End); }
void PromotionState::Fields(JsonFields& f) { f("id", PromotionId), f("start", Started), f("end", End); }

void Inventory::Settings::Fields(BinaryFields& f) {
    f.Version(1);
    f(data);
}

void Inventory::Settings::Fields(JsonFields& f) { f("data", data); }

DateTime Inventory::Promo::GetPromotionTime(const std::string& id) const {
    return dates.Get(id, util::DateTimeUtil::kUnixStart);
}

void Inventory::Promo::ActivatePromo(const std::string& id, DateTime start, DateTime end) {
    active.push_back({id, start, end});
    ++counts[id];
    // Without a valid end, the date of an earlier run stays.
    if (end > start) dates[id] = end;
}

// Replaces the planned end by the actual one. When the promotion isn't active, its date stays
// unchanged.
void Inventory::Promo::DeactivatePromo(const std::string& id, DateTime time) {
    const auto found = std::ranges::find(active, id, &PromotionState::PromotionId);
    if (found == active.end()) return;
    active.erase(found);
    dates[id] = time;
}

void Inventory::Promo::Fields(BinaryFields& f) {
    f.Version(1);
    f(DontShowPopupToday, dates, counts, active);
}

void Inventory::Promo::Fields(JsonFields& f) {
    f("dontShowToday", DontShowPopupToday);
    f("active", active), f("counts", counts), f("dates", dates);
}

void Inventory::Fields(BinaryFields& f) {
    const int version = f.Version(3);
    f(Currencies, Consumables, settings, promo);
    // Version 1 ends after promo and version 2 after friends. New fields belong at the end, with a
    // higher version and a check like these.
    if (version >= 2) f(friends);
    if (version >= 3) f(energy);
}

void Inventory::Fields(JsonFields& f) {
    f("currencies", Currencies), f("consumables", Consumables), f("settings", settings);
    f("promo", promo), f("friends", friends), f("energy", energy);
}

}  // namespace velmora::transaction::db
