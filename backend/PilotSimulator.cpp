/*
 * Plays a game forward by applying the game's own transactions to a copy of it. The constructor
 * writes the given game into files, from which the database manager starts; Play changes only what
 * the manager holds, and the destructor copies the result back. The caller therefore sees the
 * outcome only after the simulator is gone, and has to keep the game alive until then. LoadRules
 * must have run before, since the shops and flights ask the shared managers that it sets up.
 */
#include "backend/PilotSimulator.h"

#include <optional>

#include "actions/FightItemTransactions.h"
#include "actions/HangarTransactions.h"
#include "actions/InitGameTransactions.h"
#include "actions/SectorTransactions.h"
#include "combat/abilities/AbilityManager.h"
#include "core/config/GlobalConfig.h"
#include "core/config/ship/PlayerShipAbilityConfig.h"
#include "core/config/ship/ShipPartConfig.h"
#include "core/scene/LayerUtil.h"
#include "engine/Platform.h"
#include "rules/BoostManager.h"
#include "rules/DimensionJumpOffer.h"
#include "rules/OfflineEarnings.h"
#include "rules/PlayerFacts.h"
#include "rules/PlayerShipConfigManager.h"
#include "rules/SectorBalancing.h"
#include "rules/ShipManager.h"
#include "rules/ShipPartManager.h"
#include "rules/TechtreeManager.h"

namespace velmora::backend {

using balancing::SectorBalancing;
using transaction::TransactionDB;

namespace {

/// A flight earns as much as this item, which skips four hours.
constexpr auto kFlight = ConsumableItemType::TimeWarp_4h;

}  // namespace

// Runs each manager's start to its end before the next one begins, so all of the rules are ready
// on return.
void PilotSimulator::LoadRules() {
    util::LayerUtil::DefineLayers();  // for the parts of the ship
    PlayerFacts::Instance();
    engine::RunToEnd(PlayerShipConfigManager::Instance().InitCo());
    engine::RunToEnd(SectorBalancing::Instance().InitCo());
    engine::RunToEnd(BoostManager::Instance().InitCo());
    engine::RunToEnd(TechtreeManager::Instance().InitCo());
    engine::RunToEnd(ShipManager::Instance().InitCo());
}

PilotSimulator::PilotSimulator(TransactionDB& game, int flights) : game(game), flights(flights) {
    // Has to come before the files are written: the play goes on from their content, and an item
    // that was added later would be missing there.
    game.Inventory.Consumables.AddItemToInventory(kFlight, flights);
    ClearFolder();
    // All four files get the same bytes, so the same game is loaded whichever of them the manager
    // reads.
    for (const char* name : {"LIVE", "ACK"})
        for (const int copy : {0, 1})
            engine::TheFiles().Write(TransactionDB::GetDBFilePath(name, copy), game.FileBytes());
    engine::RunToEnd(database.Initialize());
    // A game that already has transactions is played on as it is. Only an empty one gets the
    // opening transaction and the first gun.
    if (database.LatestLiveTransaction() > 0) return;
    database.ApplyTransaction(
        transaction::InitGameTransaction_v4(1, "<none>", "Backend", "<none>", engine::TheClock().UtcNow()));
    // The first machine gun is free: without one the ship only has missiles, which need a player to fire
    // them.
    database.ApplyTransaction(
        transaction::UpgradeShipPropertyTransaction(ShipPropertyType::MachineGun, 1, 0, false));
}

PilotSimulator::~PilotSimulator() {
    // Has to happen here, while the database still exists; the member is destroyed right after
    // this body.
    game = database.CopyOfLive();
    ClearFolder();
}

// Deletes every file that the platform lists, not only the four from the constructor, so nothing
// else may be kept in that folder.
void PilotSimulator::ClearFolder() {
    for (const std::string& name : engine::TheFiles().List()) engine::TheFiles().Delete(name);
}

void PilotSimulator::Play() {
    for (; flights > 0; --flights) {
        BuyUpgrades();
        // A jump resets all upgrades. The flight after it earns new ones, so that friends get a ship that
        // they can fly.
        std::optional<OfflineEarnings> flight(kFlight);
        // The flight was worked out for the ship as it was before the jump, so it is worked out
        // again after one. Where no jump is open, the first result is booked although it leads no
        // further.
        if (flight->TravelledSectors() == 0 && Jump()) flight.emplace(kFlight);
        // Ends the whole play, without the last purchases and the abilities below.
        if (!flight->Book(false)) return;
        FitParts();
    }
    // Spends what the last flight has earned, since the loop only shops before a flight.
    BuyUpgrades();
    AssignAbilities();
}

// Each property may use half of the credits that are left at its turn, so the order sets the
// priority. With 1000 credits and budgets that are used up, the gun gets 500, the hull 250,
// missiles 125 and abilities 62.5.
void PilotSimulator::BuyUpgrades() {
    using enum ShipPropertyType;
    const ShipManager& ship = ShipManager::Instance();
    for (const auto property : {MachineGun, Hull, Missile, Abilities}) {
        const double budget = database.Inventory().Currencies.Credits / 2;
        const int levels =
            ship.IsShipPropertyUnlocked(property) ? ship.GetAffordableLevels(property, budget) : 0;
        if (levels == 0) continue;
        database.ApplyTransaction(transaction::UpgradeShipPropertyTransaction(
            property, levels, ship.GetShipPropertyUpgradeCost(property, levels), false));
    }
}

/// Chooses the parts with the most fragments, since they are the strongest.
void PilotSimulator::FitParts() {
    transaction::SelectShipPartTransaction fitted;
    for (const auto type : kExchangeableParts) {
        const ShipPartConfig* best = nullptr;
        int most = 0;
        for (const ShipPartConfig* part : ShipPartManager::Instance().GetByType(type)) {
            const int fragments = database.ShipData().fragments.GetCount(part->Id);
            // Starting from 0, a part without fragments is never chosen, and a type that has none
            // is left out of the transaction. Of equals the first wins: with 0, 4 and 4 fragments
            // it is the second part.
            if (fragments > most) best = part, most = fragments;
        }
        if (best) fitted.SelectShipPart(type, best->Id);
    }
    database.ApplyTransaction(fitted);
}

void PilotSimulator::AssignAbilities() {
    int slot = 0;
    // The slot only moves on when an ability is assigned, so locked ones leave no gap. When there
    // are more than the slots can hold, the first in the list are taken.
    for (const auto* ability : PlayerShipConfigManager::Instance().AllAbilities())
        if (slot < AbilityManager::kSlots && ability->IsUnlocked(database.Statistics(), database.ShipData()))
            database.ApplyTransaction(transaction::AssignTechTransaction(slot++, ability->Id, false));
}

bool PilotSimulator::Jump() {
    const auto& progress = database.Statistics().progress;
    if (progress.CurrentSector() < GlobalConfig::Instance().DDrive.UnlockSector) return false;
    const auto jump = DimensionJumpOffer::Now();
    database.ApplyTransaction(transaction::DimensionJumpTransaction(
        progress.Dimension, jump.CurrentSector, jump.CollectedDarkMatter, jump.CurrentBonus));
    BoostManager& boosts = BoostManager::Instance();
    boosts.ClearShopList();  // it may be another pilot's
    // Buys one level of the first offer again and again, until the list is empty or a purchase is
    // refused; later offers aren't tried then, even cheaper ones. The manager has to hear of each
    // purchase, here of entry 0, to bring its list up to date.
    while (!boosts.GetShopList().empty()) {
        const PermanentBoostShopEntry offer = boosts.GetShopList().front();
        transaction::BuyDarkMatterUpgradeTransaction purchase;
        purchase.AddUpgrade(offer.Type, 1, offer.Cost());
        if (!database.ApplyTransaction(purchase)) break;
        boosts.OnPremanentBoostBought(0);
    }
    return true;
}

}  // namespace velmora::backend
