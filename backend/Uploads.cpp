/*
 * Answers a device's questions about its stored game and takes in what it uploads, either single
 * records or a whole game. Each upload is decoded first; then the game, the friendships and the
 * summary change within one Change. All three actions find the player through the session and
 * answer with the state of the stored game, from which the device can tell what has arrived.
 */
#include "backend/Uploads.h"

#include "engine/Digests.h"
#include "gamedb/JsonRecords.h"

using engine::Json;

namespace velmora::backend {

using transaction::WriteJson;

namespace {

Json Describe(const StoredGame& game) {
    Json answer = Json::Object({{"latestTransaction", WriteJson(game.state.LatestTransaction())}});
    // A game without taken records is described by its latest transaction alone, so both other
    // fields may be missing from the answer.
    if (!game.taken.empty()) {
        answer.Append("lastRecord", WriteJson(game.taken.back().version));
        answer.Append("lastTimestamp", WriteJson(game.taken.back().timestamp));
    }
    return answer;
}

// A missing field reads as empty text; what can't be decoded is refused as kInvalid.
engine::Bytes BytesIn(const Form& form, const char* name) {
    auto bytes = engine::FromBase64(Field(form, name));
    if (!bytes) throw kInvalid;
    return std::move(*bytes);
}

}  // namespace

Uploads::Uploads(Database& database, Accounts& accounts, Games& games, Friends& friends, Discovery& discovery)
    : database(database), accounts(accounts), games(games), friends(friends), discovery(discovery) {}

void Uploads::Serve(Router& router) {
    router.Post("/v2/gamedb", this,
                {{"getLastTransactionId", &Uploads::GetVersion},
                 {"applyTransactions", &Uploads::TakeRecords},
                 {"putDB", &Uploads::TakeGame}});
}

Answer Uploads::GetVersion(const Form& form) {
    return Describe(*games.LoadOrSetAside(accounts.SessionIn(form).account));
}

Answer Uploads::TakeRecords(const Form& form) {
    const int64_t player = accounts.SessionIn(form).account;
    const engine::Bytes text = BytesIn(form, "transactions");
    const auto records = Json::Parse(engine::AsText(text));
    if (!records) throw kInvalid;
    // Opened only after the records are parsed, so a malformed upload is refused before this
    // transaction takes the write lock.
    Change change(database);
    const auto game =
        games.Apply(player, *records, [&](const Json& record, const transaction::TransactionDB& state) {
            // Runs inside the open change, so whatever it writes is undone too if a later step
            // throws.
            friends.OnRecord(player, record, state.Inventory.friends);
        });
    discovery.Update(player, game->state);
    change.Keep();
    return Describe(*game);
}

Answer Uploads::TakeGame(const Form& form) {
    const int64_t player = accounts.SessionIn(form).account;
    const engine::Bytes bytes = BytesIn(form, "db");
    const auto version = NumberIn<uint64_t>(form, "latestTransaction");
    const TakenRecord last{NumberIn<uint64_t>(form, "lastRecord"), NumberIn<int64_t>(form, "lastTimestamp")};
    ExpectInCalendar(last.timestamp);
    Change change(database);
    const auto game = games.Replace(player, version, bytes, last);
    // No single records arrive here that could be followed one by one, so the friendships are
    // compared with the friends and messages of the whole new game.
    friends.Compare(player, game->state.Inventory.friends, game->state.MQMessages);
    discovery.Update(player, game->state);
    // The answer comes after the commit: if that fails, the device gets an error instead of a
    // state that was rolled back.
    change.Keep();
    return Describe(*game);
}

}  // namespace velmora::backend
