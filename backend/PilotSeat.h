#pragma once

// A game that is played here, without a device and without a player: the ship flies through its sectors, and
// what it earns goes into upgrades. The rules and the records are those of the game itself.

#include "engine/World.h"
#include "gamedb/TransactionDB.h"
#include "gamedb/TransactionDBManager.h"

namespace velmora::backend {

class PilotSeat {
public:
    /// For who takes a seat first. It takes a moment.
    static void LoadRules();

    /// One at a time, for that many flights of four hours. It has files of its own in the platform's folder,
    /// which go again.
    PilotSeat(transaction::TransactionDB& game, int flights);
    ~PilotSeat();
    PilotSeat(const PilotSeat&) = delete;
    PilotSeat& operator=(const PilotSeat&) = delete;

    /// The pilot goes to the shops before each flight.
    void Play();

private:
    static void ClearFolder();
    void BuyUpgrades();
    void FitParts();
    void AssignAbilities();
    /// Where the ship comes no further, a new dimension makes it stronger.
    /// False where no jump is open yet.
    bool Jump();

    engine::World world;
    transaction::TransactionDBManager database;
    transaction::TransactionDB& game;
    int flights;
};

}  // namespace velmora::backend
