#pragma once

// Shows players to each other: whole profiles with the build of the ship, players of about the same strength,
// and those with a certain name. What it searches in is a short line about each player, kept up to date with
// what their devices send.

#include <functional>
#include <string>
#include <vector>

#include "backend/Accounts.h"
#include "backend/Games.h"
#include "online/friends/SearchUserEntry.h"

namespace velmora::backend {

class Discovery : public Service {
public:
    Discovery(Database& database, Accounts& accounts, Games& games);

    void Serve(Line& line) override;
    /// The player was here just now, and has come that far.
    void Update(int64_t player, const transaction::TransactionDB& game);

    /// The name of the player's picture in the community; empty when there is none.
    std::function<std::string(int64_t player)> FindPicture = [](int64_t) { return std::string(); };

private:
    Answer Query(const Form& form);
    Answer Suggest(const Form& form);
    Answer Search(const Form& form);
    std::vector<int64_t> FindByPartOfName(const std::string& text);

    /// Also for somebody who isn't known, or whose game is damaged: whoever asks waits for an answer about
    /// everybody.
    engine::Json Describe(const std::string& userId);

    Database& database;
    Accounts& accounts;
    Games& games;
};

}  // namespace velmora::backend
