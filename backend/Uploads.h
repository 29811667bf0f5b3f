#pragma once

// Applies the records that players' devices upload to their stored games. The friendships and the players'
// summaries are updated in the same transaction.

#include "backend/Accounts.h"
#include "backend/Discovery.h"
#include "backend/Friends.h"
#include "backend/Games.h"

namespace velmora::backend {

class Uploads : public Service {
public:
    Uploads(Database& database, Accounts& accounts, Games& games, Friends& friends, Discovery& discovery);
    void Serve(Router& router) override;

private:
    Answer GetVersion(const Form& form);
    Answer TakeRecords(const Form& form);
    /// The whole game of a device whose log has lost records.
    Answer TakeGame(const Form& form);

    Database& database;
    Accounts& accounts;
    Games& games;
    Friends& friends;
    Discovery& discovery;
};

}  // namespace velmora::backend
