#pragma once

// A game that is being downloaded from the backend. It comes in seven parts, with a request for each.

#include <array>
#include <map>
#include <string>

#include "engine/Json.h"

namespace velmora {

class ReceivedGame {
public:
    static constexpr std::array kParts = {"ship",     "inventory",  "tutorial", "statistics",
                                          "messages", "mqMessages", "user"};

    /// False when the response contains no part, or one that was already added.
    bool Add(int status, const std::string& answer);
    /// Whether all parts are there, and belong to this account.
    bool IsWhole(const std::string& userId) const;
    /// Replaces this device's game. False when the data is invalid or the disk refuses. This device's game is
    /// then unchanged, unless the database manager's state is Initializing: then the next start completes the
    /// replacement. In any case the databases must be initialized again.
    bool TakeOver() const;

private:
    const engine::Json& Part(const char* name) const;
    /// The highest version of the parts, since a backend may give each part a version of its own.
    uint64_t Version() const;

    std::map<std::string, engine::Json> parts;
};

}  // namespace velmora
