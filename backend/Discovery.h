#pragma once

// Lets players find each other: whole profiles with the build of the ship, suggestions of about the same
// strength, and a search by name. Suggestions and search read a table with a short summary of each player,
// which is updated whenever the player's device uploads something.

#include <string>
#include <vector>

#include "backend/Accounts.h"
#include "backend/Games.h"
#include "online/friends/SearchUserEntry.h"

namespace velmora::backend {

class Discovery : public Service {
public:
    Discovery(Database& database, Accounts& accounts, Games& games);

    void Serve(Router& router) override;
    /// Updates the player's summary from this game, with now as the last login.
    void Update(int64_t player, const transaction::TransactionDB& game);

private:
    Answer Query(const Form& form);
    Answer Suggest(const Form& form);
    Answer Search(const Form& form);
    std::vector<int64_t> FindByPartOfName(const std::string& text);

    /// The player's profile. Unknown players and those with a damaged game get an empty one, since the device
    /// waits until it has a profile for each id that it has asked for.
    engine::Json Describe(const std::string& userId);
    /// The id of the player's pass, under which the community has their picture; empty without a link.
    std::string FindPicture(int64_t player);

    Database& database;
    Accounts& accounts;
    Games& games;
};

}  // namespace velmora::backend
