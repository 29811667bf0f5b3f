#pragma once

// The players' games as their devices have told them. A device sends what it booked, and the same classes
// that booked it there replay it here. Records that can't be are refused, and so are those that don't
// continue the game as it is stored.

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "backend/Line.h"
#include "backend/Sqlite.h"
#include "engine/Json.h"
#include "gamedb/TransactionDB.h"

namespace velmora::backend {

inline constexpr Refused kUnexpected{"ERR_UNEXPECTED_TRANSACTION_ID"};

/// A record that was taken: where it began, and when it was booked.
struct TakenRecord {
    uint64_t version = 0;
    int64_t timestamp = 0;
};

/// A time that no calendar has can't be read again. Throws Refused.
void ExpectInCalendar(int64_t timestamp);

struct StoredGame {
    transaction::TransactionDB state{"STORED"};
    /// The newest ones, oldest first. They tell a record that comes twice from one that another device has
    /// booked in its place.
    std::vector<TakenRecord> taken;
};

class Games {
public:
    explicit Games(Database& database);

    /// An account that never sent anything has an empty game. Throws when the disk has lost a part of it.
    std::shared_ptr<StoredGame> Load(int64_t account);
    /// None in that case.
    std::shared_ptr<StoredGame> Find(int64_t account);
    /// To compare it with that of the player's device. A damaged one is put where only the support looks, and
    /// an empty one takes its place: the device has a better one.
    std::shared_ptr<StoredGame> LoadOrPutAside(int64_t account);
    /// The same for all of them.
    void PutDamagedAside();
    /// Applies what is new of these records, as a whole or not at all, and tells each of them with the game
    /// as it was then. Throws Refused.
    std::shared_ptr<StoredGame> Apply(
        int64_t account, const engine::Json& records,
        const std::function<void(const engine::Json&, const transaction::TransactionDB&)>& onTaken);
    /// Takes a whole game in place of the records that a device has lost, if nothing came in since that
    /// version.
    std::shared_ptr<StoredGame> Replace(int64_t account, uint64_t version, engine::ByteView game,
                                        TakenRecord last);
    /// For a player who has lost everything, the account too, and began anew: the lost game becomes that of
    /// the new account. Its device finds a game here that isn't its own, and asks the player. The friends in
    /// it know the lost account only, so they are invited anew. False when the lost account has no game.
    bool Give(int64_t lost, int64_t player);

    /// Throws Refused when it is larger than any real one.
    void Store(int64_t account, const StoredGame& game);

private:
    Database& database;
};

}  // namespace velmora::backend
