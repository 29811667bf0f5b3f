/*
 * Hands out a stored game in parts that are all read from one snapshot of its serialized bytes.
 * GetPart finds the session, replaces its snapshot if "ship" is requested, and reads the part from
 * there rather than from the current game. Only kept owns the snapshots; a session holds a weak
 * pointer, so removing one from kept is enough to make later requests fail. Describe needs neither
 * session nor snapshot and reads the current game.
 */
#include "backend/Restores.h"

#include "gamedb/JsonRecords.h"

using engine::Json;

namespace velmora::backend {

using transaction::TransactionDB;
using transaction::WriteJson;

namespace {

constexpr const char* kFirstPart = "ship";
constexpr size_t kMostKept = 64 << 20;  // bytes, of all players together
constexpr Refused kNoSuchPart{"ERR_PARTITION"};

const transaction::db::DatabasePart* FindPart(const TransactionDB& game, const std::string& name) {
    if (name == kFirstPart) return &game.ShipData;
    if (name == "inventory") return &game.Inventory;
    if (name == "tutorial") return &game.TutorialData;
    if (name == "statistics") return &game.Statistics;
    if (name == "messages") return &game.Messages;
    if (name == "mqMessages") return &game.MQMessages;
    return nullptr;
}

}  // namespace

Restores::Restores(Accounts& accounts, Games& games, LinkedPasses& community, LinkedPasses& gameService)
    : accounts(accounts), games(games), community(community), gameService(gameService) {}

void Restores::Serve(Router& router) {
    router.Post("/v2/gamedb", this,
                {{"getDB", &Restores::GetPart},
                 {"infoFB", &Restores::Describe},
                 {"infoGoogle", &Restores::Describe}});
}

// With a pass's token, only the request for "ship" opens a session. Requests for other parts must
// find that session or are refused.
Session& Restores::SessionFor(const Form& form) {
    const std::string &kind = Field(form, "authType"), &token = Field(form, "token");
    if (kind == "session") return accounts.FindSession(token);
    if (kind != "facebook" && kind != "google") throw kUnknownToken;
    const int64_t account = (kind == "facebook" ? community : gameService).AccountOf(token);
    if (Field(form, "partitionId") == kFirstPart) return accounts.OpenSessionFor(token, account);
    Session* session = accounts.FindSessionFor(token, account);
    if (!session) throw kNoSuchPart;
    return *session;
}

/// Keeps only one snapshot for each session, so that a single device can't push out those of all others.
void Restores::Keep(Session& session, engine::Bytes game) {
    // keptBytes must stay the sum of all sizes in kept, so the replaced snapshot is subtracted
    // here, and the new size is added before game is moved from.
    if (const auto before = session.restored.lock()) {
        keptBytes -= before->size();
        std::erase(kept, before);
    }
    keptBytes += game.size();
    kept.push_back(std::make_shared<const engine::Bytes>(std::move(game)));
    session.restored = kept.back();
    // A game above the limit by itself is dropped as well, after all others. The sum is then 0,
    // which ends the loop before front() meets an empty deque.
    for (; keptBytes > kMostKept; kept.pop_front()) keptBytes -= kept.front()->size();
}

Answer Restores::GetPart(const Form& form) {
    Session& session = SessionFor(form);
    const std::string& name = Field(form, "partitionId");
    if (name == kFirstPart) Keep(session, games.Load(session.account)->state.Payload());
    // Comes before the "user" branch, so that credentials, too, are sent only while the session
    // has a snapshot.
    const auto bytes = session.restored.lock();
    if (!bytes) throw kNoSuchPart;
    if (name == "user")
        return Json::Object({{"partitionId", name},
                             {"userId", session.credentials.userId},
                             {"password", session.credentials.password}});
    // The part points into this local game, so it is found first and filled by deserialize
    // afterwards. An unknown name is refused without reading the bytes.
    TransactionDB game("RESTORED");
    const auto* part = FindPart(game, name);
    if (!part || !game.deserialize(*bytes)) throw kNoSuchPart;
    Json json = part->WritePartition();
    json.Set("partitionId", name);
    // The same for all parts of one snapshot, since each is read from the same bytes.
    json.Set("v", WriteJson(game.LatestTransaction()));
    return json;
}

Answer Restores::Describe(const Form& form) {
    // Serve registers this method for two actions only, so any other than infoFB is infoGoogle.
    LinkedPasses& door = Field(form, "action") == "infoFB" ? community : gameService;
    const int64_t account = door.AccountOf(Field(form, "token"));
    const auto game = games.Load(account);
    const auto& progress = game->state.Statistics.progress;
    return Json::Object({{"dbId", WriteJson(game->state.LatestTransaction())},
                         {"highestSector", progress.HighestSector()},
                         {"dimension", progress.Dimension},
                         {"userId", accounts.UserIdOf(account)}});
}

}  // namespace velmora::backend
