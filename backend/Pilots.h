#pragma once

// Simulated fellow players, so that a player with a private backend isn't alone. These pilots play the game
// by its own rules (PilotSimulator.h). They accept invitations after a while, send one of their own now and
// then, and a gift a day to each friend. Nothing runs in the background: they catch up when the player's
// device fetches its messages.

#include <cstdint>

#include "backend/Accounts.h"
#include "backend/Discovery.h"
#include "backend/Friends.h"
#include "backend/Games.h"

namespace velmora::backend {

class Pilots : public engine::Living {
public:
    Pilots(Database& database, Accounts& accounts, Games& games, Friends& friends, Discovery& discovery);

    /// Creates the pilots and starts them, before the player first looks for friends. A backend for many
    /// players doesn't call it.
    void Settle();

private:
    void OnPlayerCame(int64_t player);
    void Register();
    void CatchUp();
    /// Makes that many flights in the pilot's game. A new pilot also gets a name.
    void Play(int64_t pilot, int times, const std::string& name = {});
    void MeetPlayer(int64_t player);
    void InvitePlayer(int64_t player, int64_t now);
    bool IsPilot(int64_t account);

    Database& database;
    Accounts& accounts;
    Games& games;
    Friends& friends;
    Discovery& discovery;
    bool knowsRules = false;
};

}  // namespace velmora::backend
