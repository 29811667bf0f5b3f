#pragma once

// Takes what the players' devices have booked into their stored games. The friends and the lists of players
// hear of it in the same change.

#include "backend/Accounts.h"
#include "backend/Discovery.h"
#include "backend/Friends.h"
#include "backend/Games.h"

namespace velmora::backend {

class Uploads : public Service {
public:
    Uploads(Database& database, Accounts& accounts, Games& games, Friends& friends, Discovery& discovery);
    void Serve(Line& line) override;

private:
    Answer GetVersion(const Form& form);
    Answer TakeRecords(const Form& form);
    /// From a device whose log has lost records.
    Answer TakeGame(const Form& form);

    Database& database;
    Accounts& accounts;
    Games& games;
    Friends& friends;
    Discovery& discovery;
};

}  // namespace velmora::backend
