#pragma once

// Messages from the developers to single players. One stays until the player's game tells that it was
// handled.

#include <string>

#include "backend/Sqlite.h"
#include "engine/Json.h"
#include "gamedb/model/Messages.h"

namespace velmora::backend {

class Messages {
public:
    explicit Messages(Database& database);

    /// The file's text: {"message": "...", "actions": [{"type": "GiveDiamonds", "payload": {"Amount": 10}}]}.
    /// False when it is something else, or the game couldn't do what it says. A password is refused: it would
    /// lie here for everybody to read.
    bool Send(int64_t account, const std::string& text);
    /// Those that wait for the player, oldest first, as the game reads them.
    engine::Json WaitingFor(int64_t account, const transaction::db::Messages& handled);

private:
    Database& database;
};

}  // namespace velmora::backend
