#pragma once

// Company for who plays alone. In a backend that serves one machine live some pilots who play the game as
// well, by its own rules (PilotSeat.h). They accept invitations after a while, send one of their own now and
// then, and a gift a day to each friend. Nothing happens while nobody is there: they catch up when the player
// comes.

#include <cstdint>

#include "backend/Accounts.h"
#include "backend/Discovery.h"
#include "backend/Friends.h"
#include "backend/Games.h"

namespace velmora::backend {

class Pilots : public engine::Living {
public:
    Pilots(Database& database, Accounts& accounts, Games& games, Friends& friends, Discovery& discovery);

    /// From now on they are there, before the first player looks for company. A backend for many players does
    /// without them.
    void Settle();

private:
    void OnPlayerCame(int64_t player);
    void Register();
    void CatchUp();
    /// A newcomer also gets a name.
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
