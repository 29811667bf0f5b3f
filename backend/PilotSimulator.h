#pragma once

// Plays the game of a simulated pilot within the backend: the ship flies through its sectors, and its
// earnings are spent on upgrades. The rules and the records are those of the game itself.

#include "engine/World.h"
#include "gamedb/TransactionDB.h"
#include "gamedb/TransactionDBManager.h"

namespace velmora::backend {

class PilotSimulator {
public:
    /// Loads the game's rules, once before the first PilotSimulator. Takes a moment.
    static void LoadRules();

    /// For that many flights of four hours each. Only one may exist at a time: it needs the platform's folder
    /// for itself, and deletes all files there.
    PilotSimulator(transaction::TransactionDB& game, int flights);
    ~PilotSimulator();
    PilotSimulator(const PilotSimulator&) = delete;
    PilotSimulator& operator=(const PilotSimulator&) = delete;

    /// Makes all flights, and buys upgrades before each.
    void Play();

private:
    static void ClearFolder();
    void BuyUpgrades();
    void FitParts();
    void AssignAbilities();
    /// Jumps into the next dimension and buys boosts, for a ship that gets no further. False while jumps
    /// aren't unlocked.
    bool Jump();

    engine::World world;
    transaction::TransactionDBManager database;
    transaction::TransactionDB& game;
    int flights;
};

}  // namespace velmora::backend
