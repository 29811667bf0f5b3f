#pragma once

// The backend's game on its way to this device. It comes in seven parts, asked for one by one, and somebody
// may go on playing meanwhile: only parts that tell of the same account and the same moment make a game.

#include <array>
#include <map>
#include <string>

#include "engine/Json.h"

namespace velmora {

class ReceivedGame {
public:
    static constexpr std::array kParts = {"ship",     "inventory",  "tutorial", "statistics",
                                          "messages", "mqMessages", "user"};

    /// False for an answer that brings no further part.
    bool Add(int status, const std::string& answer);
    /// All of that account's game is there, as it was in one moment.
    bool IsWhole(const std::string& userId) const;
    /// Puts it in the place of this device's game. False, and nothing changed, when it holds something
    /// strange or the disk refuses. Afterwards the databases must be initialized anew.
    bool TakeOver() const;

private:
    const engine::Json& Part(const char* name) const;

    std::map<std::string, engine::Json> parts;
};

}  // namespace velmora
