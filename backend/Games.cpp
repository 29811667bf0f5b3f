#include "backend/Games.h"

#include <algorithm>
#include <cmath>
#include <stdexcept>

#include "core/DataStream.h"
#include "engine/Digests.h"
#include "engine/Log.h"
#include "engine/Platform.h"
#include "gamedb/TransactionV1.h"
#include "gamedb/TransactionV1Manager.h"

using engine::Bytes;
using engine::ByteView;
using engine::Json;

namespace velmora::backend {

using transaction::TransactionV1;
using transaction::TransactionV1Manager;
using transaction::TransactionV1Type;

namespace {

/// More than a device sends at once.
constexpr size_t kMostAtOnce = 32;
/// In bytes; in memory a game takes ten times as much. No real one is that large.
constexpr size_t kLargestGame = 256 << 10;
/// Including invited players. The game allows 50; each one is looked up, and compared with all others.
constexpr int kMostFriends = 150;

std::unique_ptr<TransactionV1> Read(const Json& json) {
    auto record = TransactionV1Manager::Instance().Make(static_cast<TransactionV1Type>(json["cmd"].Int()));
    if (!record || !record->fromJson(json.Write()) || record->DBIncrement() < 1) throw kInvalid;
    ExpectInCalendar(record->Timestamp());
    return record;
}

void ApplyNext(StoredGame& game, TransactionV1& record) {
    if (!game.state.applyTransaction(record, true)) throw kInvalid;
    const auto& balances = game.state.Inventory.Currencies;
    if (!std::isfinite(balances.Credits) || !std::isfinite(balances.Crystals) ||
        !std::isfinite(balances.DarkMatter))
        throw kInvalid;
    game.taken.push_back({record.DBVersion(), record.Timestamp()});
}

/// A device sends a record again when the response got lost. But two devices may have continued from the same
/// version, and the other one was quicker: then this isn't the record that was applied.
void ExpectSameAsTaken(const StoredGame& game, const TransactionV1& record) {
    const auto taken = std::ranges::find(game.taken, record.DBVersion(), &TakenRecord::version);
    if (taken == game.taken.end()) throw kUnexpected;  // the device compares its game with this one then
    if (taken->timestamp != record.Timestamp()) throw kInvalid;
}

Bytes Write(const std::vector<TakenRecord>& taken) {
    Bytes bytes;
    DataStream stream(bytes);
    for (size_t i = taken.size() - std::min(taken.size(), kMostAtOnce); i < taken.size(); ++i) {
        stream.Write(taken[i].version);
        stream.Write(taken[i].timestamp);
    }
    return bytes;
}

std::vector<TakenRecord> ReadTaken(ByteView bytes) {
    std::vector<TakenRecord> taken;
    DataStream stream(bytes);
    while (stream.CanRead()) {
        const uint64_t version = stream.ReadULong();
        taken.push_back({version, stream.ReadLong()});
    }
    return taken;
}

/// A checksum of the stored game, since a bit error on the disk mustn't change what a player has.
engine::Digest<32> DigestOf(ByteView state, ByteView taken) {
    const auto part = engine::Sha256(state);
    Bytes all(part.begin(), part.end());
    all.insert(all.end(), taken.begin(), taken.end());
    return engine::Sha256(all);
}

}  // namespace

void ExpectInCalendar(int64_t timestamp) {
    if (timestamp < 0 || timestamp > engine::DateTime::Max().ticks) throw kInvalid;
}

Games::Games(Database& database) : database(database) {
    database.Run(
        "CREATE TABLE IF NOT EXISTS games(account INTEGER PRIMARY KEY, state BLOB NOT NULL, taken BLOB NOT "
        "NULL)");
    if (!database("SELECT 1 FROM pragma_table_info('games') WHERE name = 'digest'").With().OnlyNumber())
        database.Run("ALTER TABLE games ADD COLUMN digest BLOB");  // none for a game that was stored before
    database.Run("CREATE TABLE IF NOT EXISTS damagedGames(account INTEGER, state BLOB, taken BLOB)");
}

std::shared_ptr<StoredGame> Games::Load(int64_t account) {
    auto game = Find(account);
    // Answering with an empty game would make the player's device forget the real one.
    if (!game) throw std::runtime_error("a stored game can't be read");
    return game;
}

std::shared_ptr<StoredGame> Games::Find(int64_t account) {
    auto game = std::make_shared<StoredGame>();
    Statement& row = database("SELECT state, taken, digest FROM games WHERE account = ?1").With(account);
    if (!row.Next()) return game;
    const ByteView state = row.Blob(0), taken = row.Blob(1), digest = row.Blob(2);
    const bool isWhole = (digest.empty() || std::ranges::equal(digest, DigestOf(state, taken))) &&
                         game->state.deserialize(state);
    if (isWhole) game->taken = ReadTaken(taken);
    row.Close();
    return isWhole ? game : nullptr;
}

std::shared_ptr<StoredGame> Games::LoadOrSetAside(int64_t account) {
    if (auto game = Find(account)) return game;
    Statement& row = database("SELECT state, taken, digest FROM games WHERE account = ?1").With(account);
    const bool isAsWritten =
        row.Next() && std::ranges::equal(row.Blob(2), DigestOf(row.Blob(0), row.Blob(1)));
    row.Close();
    if (isAsWritten) throw std::runtime_error("a stored game is of a newer version");
    engine::LogError("A stored game is damaged, so the player's device has to send it again");
    Change change(database);
    database("INSERT INTO damagedGames SELECT account, state, taken FROM games WHERE account = ?1")
        .With(account)
        .Run();
    database("DELETE FROM games WHERE account = ?1").With(account).Run();
    change.Keep();
    return std::make_shared<StoredGame>();
}

void Games::Store(int64_t account, const StoredGame& game) {
    const Bytes state = game.state.Payload(), taken = Write(game.taken);
    if (state.empty()) throw std::runtime_error("a game can't be written");
    const auto& friends = game.state.Inventory.friends;
    if (state.size() > kLargestGame || friends.FriendsCount() + friends.OutgoingRequestCount() > kMostFriends)
        throw kInvalid;
    database("INSERT OR REPLACE INTO games(account, state, taken, digest) VALUES(?1, ?2, ?3, ?4)")
        .With(account, state, taken, DigestOf(state, taken))
        .Run();
}

void Games::SetDamagedAside() {
    for (const int64_t account : database("SELECT account FROM games").With().Numbers())
        LoadOrSetAside(account);
}

std::shared_ptr<StoredGame> Games::Apply(
    int64_t account, const Json& records,
    const std::function<void(const Json&, const transaction::TransactionDB&)>& onTaken) {
    if (!records.Is(Json::Kind::List) || records.Items().size() > kMostAtOnce) throw kInvalid;
    const auto game = Find(account);
    if (!game) throw kUnexpected;
    const uint64_t before = game->state.LatestTransaction();
    for (const Json& json : records.Items()) {
        const auto record = Read(json);
        const uint64_t known = game->state.LatestTransaction();
        if (record->DBVersion() > known) throw kUnexpected;
        if (record->DBVersion() == known) {
            ApplyNext(*game, *record);
            onTaken(json, game->state);
            continue;
        }
        ExpectSameAsTaken(*game, *record);
        // The device has merged this record with newer ones since it first sent it, and sends the rest again.
        if (record->DBVersion() + record->DBIncrement() > known) break;
    }
    if (game->state.LatestTransaction() != before) Store(account, *game);
    return game;
}

std::shared_ptr<StoredGame> Games::Replace(int64_t account, uint64_t version, ByteView bytes,
                                           TakenRecord last) {
    const auto known = Find(account);
    if (!known || known->state.LatestTransaction() != version) throw kUnexpected;
    auto game = std::make_shared<StoredGame>();
    if (!game->state.deserialize(bytes) || game->state.LatestTransaction() < version) throw kInvalid;
    game->state.User = {};
    if (last.timestamp != 0) game->taken.push_back(last);
    Store(account, *game);
    return game;
}

bool Games::Give(int64_t lost, int64_t player) {
    const auto game = Load(lost);
    if (game->state.LatestTransaction() == 0) return false;
    // The version must be newer than anything that the new account's device has uploaded, or the device would
    // take this for an older state of its own game.
    const uint64_t version =
        std::max(game->state.LatestTransaction(), Load(player)->state.LatestTransaction());
    game->state.SetLatestTransaction(version + 1);
    const engine::DateTime now = engine::TheClock().UtcNow();
    game->taken = {{version, now.ticks}};
    auto& friends = game->state.Inventory.friends;
    for (const std::string& id : std::vector(friends.GetFriends()))
        friends.RemoveFriend(id), friends.AddOutgoingInvite(id, now);
    Store(player, *game);
    return true;
}

}  // namespace velmora::backend
