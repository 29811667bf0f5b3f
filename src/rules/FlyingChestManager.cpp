/*
 * Draws the next chest by weighted chance and stores its id in the database, which is the only
 * place the choice is kept. CurrentChest returns the stored chest or draws a new one, ContentOf
 * computes what it holds, and Open books its end. The manager has no state of its own, so every
 * answer follows the database.
 */
#include "rules/FlyingChestManager.h"

#include <algorithm>
#include <cmath>

#include "actions/FreeRewardTransactions.h"
#include "core/config/shop/FlyingChestConfig.h"
#include "gamedb/TransactionDBManager.h"
#include "gamedb/model/Inventory.h"
#include "gamedb/model/Statistics.h"
#include "rules/BoostManager.h"
#include "rules/FlyingChestConfigManager.h"
#include "rules/OwnShip.h"
#include "rules/ShipManager.h"
#include "rules/ShipUpgradeSimulator.h"
#include "rules/WalletManager.h"

namespace velmora {

using transaction::TransactionDBManager;

namespace {

const transaction::db::Statistics::Chests& Chests() {
    return TransactionDBManager::Instance().Statistics().chests;
}

// A chest tied to an event needs that event to be running. The cooldown must be fully over:
// stamped at 12:00 with 30 minutes, it may come just after 12:30.
bool CanSpawn(const FlyingChestConfig& chest) {
    if (chest.Event && !chest.Event->IsActive()) return false;
    return Chests().GetChestTimestamp(chest.Id) + chest.Cooldown.GetDuration() < engine::TheClock().UtcNow();
}

std::shared_ptr<FlyingChestConfig> StoredChest() {
    const NullableText& id = Chests().CurrentChestId;
    return id ? FlyingChestConfigManager::Instance().GetById(*id) : nullptr;
}

/// Called in every frame while no chest may come, so it doesn't allocate a list of the candidates.
std::shared_ptr<FlyingChestConfig> Draw() {
    const auto chests = FlyingChestConfigManager::Instance().AllChestConfigs();
    float sum = 0;
    // The first pass adds up the chances, the second walks the same chests until the thrown number
    // is passed. Both need the same filter, or the odds would be wrong.
    for (const auto& chest : chests)
        if (CanSpawn(*chest)) sum += chest->Chance;
    if (sum <= 0) return nullptr;
    // With chances 1 and 3 the sum is 4. A random 0.5 throws 2: the first chest reaches 1, the
    // second 4, so the second is drawn.
    const float thrown = sum * engine::TheRandom().Float();
    float reached = 0;
    for (const auto& chest : chests) {
        if (!CanSpawn(*chest)) continue;
        reached += chest->Chance;
        // Strictly greater, so a chest with chance 0 isn't drawn even when 0 is thrown.
        if (reached > thrown) return chest;
    }
    return nullptr;  // the random number was the highest possible; the next call draws again
}

/// A quarter of the price of the cheapest boost on offer.
double DarkMatterInChest() {
    const auto& offers = BoostManager::Instance().GetShopList();
    if (offers.empty()) return 0;
    // Rounded down: a cheapest price of 30 gives 7.
    return std::floor(0.25 * std::ranges::min(offers, {}, &PermanentBoostShopEntry::Cost).Cost());
}

// Simulates upgrades from the ship's present levels and credits. A fraction in the upgrade count
// is cut off, and the result is capped at the most income a booking may have.
double CreditsInChest(float upgrades) {
    const OwnShip own;
    const ShipManager& ship = ShipManager::Instance();
    ShipUpgradeSimulator simulator;
    simulator.SetLevel(ship.GetLevel(ShipPropertyType::MachineGun), ship.GetLevel(ShipPropertyType::Missile),
                       ship.GetLevel(ShipPropertyType::Abilities), ship.GetLevel(ShipPropertyType::Hull));
    simulator.SetCredits(WalletManager::Instance().Credits());
    return std::min(simulator.GetCreditsForNextUpgrades(static_cast<int>(upgrades)),
                    transaction::db::Currencies::kMostIncome);
}

}  // namespace

engine::DateTime FlyingChestManager::LastChest() const { return Chests().LastChest; }

std::shared_ptr<FlyingChestConfig> FlyingChestManager::CurrentChest() {
    // A stored id that no configuration matches counts as no chest, so a new one is drawn in its
    // place.
    if (auto chest = StoredChest()) return chest;
    TransactionDBManager& database = TransactionDBManager::Instance();
    // With a full disk nothing is drawn, since the choice lasts only by being stored.
    const auto drawn = database.IsDiskFull() ? nullptr : Draw();
    if (!drawn) return nullptr;
    database.ApplyTransaction(transaction::SetCurrentChestTransaction(drawn->Id));
    // Reads the choice back rather than returning the drawn one, so callers see what the database
    // really holds.
    return StoredChest();
}

Reward FlyingChestManager::ContentOf(const FlyingChestConfig& chest) const {
    if (chest.Type == FlyingChestType::Item) return {chest.ItemType, 1.0 * chest.ItemAmount};
    if (chest.Type == FlyingChestType::Energy) return {chest.EnergyType, 1.0 * chest.EnergyAmount};
    // Dark matter and credits scale with the player's progress; other currencies have a fixed
    // amount.
    const double money = chest.CurrencyType == Currency::DarkMatter ? DarkMatterInChest()
                         : chest.CurrencyType == Currency::Credits ? CreditsInChest(chest.CreditsUpgradeCount)
                                                                   : chest.CurrencyAmount;
    return {chest.CurrencyType, money};
}

bool FlyingChestManager::Open(const Reward& content, bool adWatched) const {
    transaction::OpenChestTransaction_v2 opened(adWatched);
    // A refused chest is booked as well, but without content.
    if (adWatched) opened.Add(content);
    return TransactionDBManager::Instance().ApplyTransaction(opened);
}

}  // namespace velmora
