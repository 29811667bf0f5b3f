#pragma once

// Messages from the developers to single players. One stays until the player's game tells that it was
// handled.

#include <optional>
#include <string>

#include "backend/Accounts.h"
#include "backend/Games.h"

namespace velmora::backend {

class Messages : public Service {
public:
    Messages(Database& database, Accounts& accounts, Games& games);
    void Serve(Line& line) override;

    /// The file's text: {"message": "...", "actions": [{"type": "GiveDiamonds", "payload": {"Amount": 10}}]}.
    /// A sentence about what is wrong when it is something else, or the game couldn't do what it says; none
    /// when it is sent. A password is refused: it would lie here for everybody to read.
    std::optional<std::string> Send(int64_t account, const std::string& text);

private:
    /// Oldest first.
    Answer GetWaiting(const Form& form);

    Database& database;
    Accounts& accounts;
    Games& games;
};

}  // namespace velmora::backend
