#pragma once

// The players' games, as uploaded by their devices. A device sends the records that it has booked, and the
// same classes that applied them there replay them here. Records that can't be applied are refused, and so
// are those that don't continue the stored game. A device whose record can't be applied stops its fight and
// its uploads, so whatever a released game can book must stay applicable. What a player has earned is known
// from these records only.

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "backend/Router.h"
#include "backend/Sqlite.h"
#include "engine/Json.h"
#include "gamedb/TransactionDB.h"

namespace velmora::backend {

inline constexpr Refused kUnexpected{"ERR_UNEXPECTED_TRANSACTION_ID"};

/// A record that was applied: the game's version before it, and the time at which it was booked.
struct TakenRecord {
    uint64_t version = 0;
    int64_t timestamp = 0;
};

/// Throws Refused for a time outside the calendar: a game that holds one couldn't be read again.
void ExpectInCalendar(int64_t timestamp);

struct StoredGame {
    transaction::TransactionDB state{"STORED"};
    /// The latest applied records, oldest first. They show whether a record was sent twice, or whether
    /// another device has booked a different one for the same version.
    std::vector<TakenRecord> taken;
};

class Games {
public:
    explicit Games(Database& database);

    /// The account's game; an empty one if nothing was ever uploaded. Throws when the stored game can't be
    /// read.
    std::shared_ptr<StoredGame> Load(int64_t account);
    /// The same, but null when the stored game can't be read.
    std::shared_ptr<StoredGame> Find(int64_t account);
    /// The same, but a damaged game is moved to a table for the support and replaced by an empty one: the
    /// player's device then uploads its own copy.
    std::shared_ptr<StoredGame> LoadOrSetAside(int64_t account);
    /// Does this for the games of all accounts.
    void SetDamagedAside();
    /// Applies the new ones among these records, either all or none, and passes each to onTaken, with the
    /// game as it was right after that record. Throws Refused.
    std::shared_ptr<StoredGame> Apply(
        int64_t account, const engine::Json& records,
        const std::function<void(const engine::Json&, const transaction::TransactionDB&)>& onTaken);
    /// Replaces the stored game by the whole game of a device that has lost records, if the stored one still
    /// has that version. Otherwise throws Refused.
    std::shared_ptr<StoredGame> Replace(int64_t account, uint64_t version, engine::ByteView game,
                                        TakenRecord last);
    /// For a player who has lost their account and started a new one: copies the lost account's game to the
    /// new account. The player's device finds that this isn't its own game, and asks whether to restore it.
    /// The friends in it only know the lost account, so they are invited again. False when the lost account
    /// has no game.
    bool Give(int64_t lost, int64_t player);

    /// Throws Refused when it is larger than any real one.
    void Store(int64_t account, const StoredGame& game);

private:
    Database& database;
};

}  // namespace velmora::backend
