// Records that somebody sends to a backend. Whatever stands in them, the backend refuses them, or can still
// read the player's game afterwards.

#include "Fuzzing.h"
#include "actions/Records.h"
#include "backend/Games.h"
#include "gamedb/TransactionV1Manager.h"

using namespace velmora::backend;
using namespace velmora::transaction;
using engine::ByteView;
using engine::Json;

namespace {

uint8_t Take(ByteView& input) {
    // An input that is used up goes on as zeros. As 0 % 8 isn't 1, the rest of a record then stays
    // unchanged, so even one byte makes a whole record.
    if (input.empty()) return 0;
    const uint8_t byte = input[0];
    input = input.subspan(1);
    return byte;
}

/// A value as it is, or one that doesn't belong there.
Json Changed(const Json& value, ByteView& input) {
    static const std::vector<Json> odd = {
        nullptr,   true,      "",        "wing", -1,     0,      255,          3.7,           INT32_MAX,
        INT32_MIN, INT64_MAX, INT64_MIN, 1e308,  -1e308, 1e-320, Json::List(), Json::Object()};
    // About one value in eight is replaced, at any depth, and a whole list or object can go at
    // once. The bytes 9 and 20 do it with "wing": 9 % 8 is 1, and 20 % 17 is 3.
    if (Take(input) % 8 == 1) return odd[Take(input) % odd.size()];
    if (value.Is(Json::Kind::List)) {
        Json list = Json::List();
        for (const Json& item : value.Items()) list.Add(Changed(item, input));
        return list;
    }
    if (!value.Is(Json::Kind::Object)) return value;
    Json object = Json::Object();
    for (const auto& [key, member] : value.Members()) object.Append(key, Changed(member, input));
    return object;
}

Json NextRecord(uint64_t version, ByteView& input) {
    const Record& record = Records()[Take(input) % Records().size()];
    const auto transaction = TransactionV1Manager::Instance().Deserialize(record.Stored(version));
    return Changed(*Json::Parse(transaction->ToJson()), input);
}

}  // namespace

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    constexpr int64_t kPlayer = 1;
    // Lives on from one input to the next, so the player's game is stored anew below each time.
    static Database database(":memory:");
    static Games games(database);
    FuzzPlatform platform;
    StoredGame game;
    game.state.deserialize(FilledDB().Payload());
    games.Store(kPlayer, game);
    for (ByteView input(data, size); !input.empty();) {
        // The version is read from the stored game, so the record fits whether the last one was
        // applied or refused. It uses up at least one byte, which ends the loop.
        const Json record = NextRecord(games.Load(kPlayer)->state.LatestTransaction(), input);
        try {
            games.Apply(kPlayer, Json::List({record}), [](const Json&, const TransactionDB&) {});
        } catch (const Refused&) {
        }
    }
    games.Load(kPlayer);
    return 0;
}
