#pragma once

// Messages from the developers to single players. A message is delivered until the player's uploaded game
// shows that it was handled.

#include <optional>
#include <string>

#include "backend/Accounts.h"
#include "backend/Games.h"

namespace velmora::backend {

class Messages : public Service {
public:
    Messages(Database& database, Accounts& accounts, Games& games);
    void Serve(Router& router) override;

    /// The text is {"message": "...", "actions": [{"type": "GiveDiamonds", "payload": {"Amount": 10}}]}.
    /// Returns what is wrong if it isn't, or if the game couldn't do what it says; none when the message was
    /// sent. A message with a password is refused, since messages are stored as plain text.
    std::optional<std::string> Send(int64_t account, const std::string& text);

private:
    /// The messages that the player hasn't handled yet, oldest first.
    Answer GetWaiting(const Form& form);

    Database& database;
    Accounts& accounts;
    Games& games;
};

}  // namespace velmora::backend
