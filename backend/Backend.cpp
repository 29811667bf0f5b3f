#include "backend/Backend.h"

#include <cmath>

#include "backend/Clock.h"
#include "backend/Secrets.h"
#include "engine/Digests.h"
#include "engine/Log.h"
#include "engine/Platform.h"
#include "gamedb/JsonRecords.h"
#include "online/line/AdminHelper.h"
#include "online/line/BackendKeys.h"

using engine::Json;

namespace velmora::backend {

using transaction::TransactionDB;
using transaction::WriteJson;

namespace {

constexpr const char* kPublicFolder = "/files";

std::string Describe(const StoredGame& game) {
    Json answer = Json::Object({{"latestTransaction", WriteJson(game.state.LatestTransaction())}});
    if (!game.taken.empty()) {
        answer.Append("lastRecord", WriteJson(game.taken.back().version));
        answer.Append("lastTimestamp", WriteJson(game.taken.back().timestamp));
    }
    return answer.Write();
}

const transaction::db::DatabasePart* FindPart(const TransactionDB& game, const std::string& name) {
    if (name == "ship") return &game.ShipData;
    if (name == "inventory") return &game.Inventory;
    if (name == "tutorial") return &game.TutorialData;
    if (name == "statistics") return &game.Statistics;
    if (name == "messages") return &game.Messages;
    if (name == "mqMessages") return &game.MQMessages;
    return nullptr;
}

}  // namespace

Backend::Backend(const std::string& folder, PublishedVersion published)
    : folder(folder),
      database(folder + "/backend.db"),
      accounts(database, mutex),
      games(database),
      messages(database),
      promotions(database, mutex, folder + kPublicFolder),
      broadcasts(database, mutex, folder + kPublicFolder),
      friends(database, accounts),
      discovery(database, accounts, games),
      pilots(database, accounts, games, friends, discovery),
      log(folder + "/backend.db-wal"),  // the database makes it with its first change
      published(std::move(published)),
      passes(database, mutex, log),
      community({Passes::kCommunity, "/v2/facebook", "fbToken", "connect_v2",
                 "ERR_FB_TOKEN_VALIDATION_FAILED", "ERR_FB_TOKEN_NOT_CONNECTED"},
                database, mutex, passes, accounts, log),
      gameService({Passes::kGameService, "/v2/googleplay", "idToken", "connect",
                   "ERR_GOOGLE_ID_VALIDATION_FAILED", "ERR_GOOGLE_ID_NOT_CONNECTED"},
                  database, mutex, passes, accounts, log),
      ranks(database, mutex, passes) {
    discovery.FindPicture = [this](int64_t player) { return community.PassOf(player); };
}

bool Backend::IsSound() {
    return database("PRAGMA quick_check(1)").With().OnlyText() == "ok" && games.AreReadable();
}

// ---- the support ----

bool Backend::SendMessage(const std::string& player, const std::string& text) {
    const auto account = accounts.FindByName(player);
    if (!account || !messages.Send(*account, text)) return false;
    log.Wait();
    return true;
}

bool Backend::GiveGame(const std::string& lost, const std::string& player) {
    Change change(database);
    const auto from = accounts.FindByName(lost), to = accounts.FindByName(player);
    if (!from || !to || from == to || !games.Give(*from, *to)) return false;
    friends.Compare(*to, games.Load(*to)->state.Inventory.friends);
    change.Keep();
    log.Wait();
    return true;
}

// ---- the line ----

void Backend::Serve(httplib::Server& server) {
    Line line(server);
    line.Post("/v2/auth", this, {{"register", &Backend::Register}, {"login_password", &Backend::LogIn}});
    line.Post("/v2/gamedb", this,
              {{"getLastTransactionId", &Backend::GetVersion},
               {"applyTransactions", &Backend::ApplyTransactions},
               {"putDB", &Backend::PutGame},
               {"getDB", &Backend::GetPart},
               {"infoFB", &Backend::GetGameOfPass},
               {"infoGoogle", &Backend::GetGameOfPass}});
    line.Post("/v2/appversion", this, {{"", &Backend::GetPublishedVersion}});
    line.Post("/v2/savegame", this, {{"sync", &Backend::SyncSavegames}});
    line.Get("/v2/savegame", this, &Backend::GetSavegameSummary);
    line.Get("/v2/devmsg", this, &Backend::GetMessages);
    line.GiveFiles(folder + kPublicFolder);
    promotions.Serve(line);
    broadcasts.Serve(line);
    friends.Serve(line);
    discovery.Serve(line);
    passes.Serve(line);
    community.Serve(line);
    gameService.Serve(line);
    ranks.Serve(line);
}

// ---- accounts ----

Answer Backend::Register(const Form&) {
    const Credentials made = accounts.Register();
    log.Wait();
    return {200, Json::Object({{"userId", made.userId}, {"password", made.password}}).Write()};
}

Answer Backend::LogIn(const Form& form) {
    const Credentials given{Field(form, "userId"), Field(form, "password")};
    auto session = accounts.LogIn(given);
    if (!session && isPlayersOwn && Field(form, "isOwnAccount") == "1" && !given.userId.empty()) {
        accounts.Adopt(given);
        log.Wait();
        session = accounts.LogIn(given);
    }
    if (!session) return {401, "ERR_CREDENTIALS"};
    return {200, Json::Object({{"userId", given.userId}, {"sessionId", *session}}).Write()};
}

// ---- games ----

Answer Backend::GetVersion(const Form& form) {
    return accounts.InSession(Field(form, "sessionId"), [&](Session& session) -> Answer {
        return {200, Describe(*games.Load(session.account))};
    });
}

Answer Backend::ApplyTransactions(const Form& form) {
    const auto text = engine::FromBase64(Field(form, "transactions"));
    const auto records =
        text ? Json::Parse({reinterpret_cast<const char*>(text->data()), text->size()}) : std::nullopt;
    if (!records) throw kInvalid;
    const Answer answer = accounts.InSession(Field(form, "sessionId"), [&](Session& session) -> Answer {
        Change change(database);
        const auto game = games.Apply(session.account, *records,
                                      [&](const Json& record) { friends.OnRecord(session.account, record); });
        discovery.Update(session.account, game->state);
        change.Keep();
        return {200, Describe(*game)};
    });
    log.Wait();
    return answer;
}

Answer Backend::PutGame(const Form& form) {
    const auto bytes = engine::FromBase64(Field(form, "db"));
    if (!bytes) throw kInvalid;
    const auto version = NumberIn<uint64_t>(form, "latestTransaction");
    const TakenRecord last{NumberIn<uint64_t>(form, "lastRecord"), NumberIn<int64_t>(form, "lastTimestamp")};
    ExpectInCalendar(last.timestamp);
    const Answer answer = accounts.InSession(Field(form, "sessionId"), [&](Session& session) -> Answer {
        Change change(database);
        const auto game = games.Replace(session.account, version, *bytes, last);
        friends.Compare(session.account, game->state.Inventory.friends);
        discovery.Update(session.account, game->state);
        change.Keep();
        return {200, Describe(*game)};
    });
    log.Wait();
    return answer;
}

/// A short look at it, before the player decides whether to take it.
Answer Backend::GetGameOfPass(const Form& form) {
    LinkedPasses& door = Field(form, "action") == "infoFB" ? community : gameService;
    const std::lock_guard lock(mutex);
    const auto account = door.AccountOf(Field(form, "token"));
    if (!account) return {401, "ERR_TOKEN"};
    const auto game = games.Load(*account);
    const auto& progress = game->state.Statistics.progress;
    return {200, Json::Object({{"dbId", WriteJson(game->state.LatestTransaction())},
                               {"highestSector", progress.HighestSector()},
                               {"dimension", progress.Dimension},
                               {"userId", accounts.NameOf(*account)}})
                     .Write()};
}

std::optional<std::string> Backend::SessionFor(const std::string& authType, const std::string& token) {
    if (authType == "session") return token;
    if (authType != "facebook" && authType != "google") return std::nullopt;
    std::optional<int64_t> account;
    {
        const std::lock_guard lock(mutex);
        account = (authType == "facebook" ? community : gameService).AccountOf(token);
    }
    return account ? std::optional(accounts.OpenFor(token, *account)) : std::nullopt;
}

Answer Backend::GetPart(const Form& form) {
    const auto sessionId = SessionFor(Field(form, "authType"), Field(form, "token"));
    if (!sessionId) return {401, "ERR_TOKEN"};
    const Answer answer = accounts.InSession(*sessionId, [&](Session& session) -> Answer {
        const std::string& name = Field(form, "partitionId");
        if (name == "user")
            return {200, Json::Object({{"partitionId", name},
                                       {"userId", session.credentials.userId},
                                       {"password", session.credentials.password}})
                             .Write()};
        if (!session.restored || name == "ship") {
            const auto game = games.Load(session.account);
            session.restored = {game, &game->state};
        }
        const auto* part = FindPart(*session.restored, name);
        if (!part) return {400, "ERR_PARTITION"};
        Json json = part->WritePartition();
        json.Set("partitionId", name);
        json.Set("v", WriteJson(session.restored->LatestTransaction()));
        return {200, json.Write()};
    });
    log.Wait();  // a new device's password may be among the parts
    return answer;
}

// ---- the rest ----

Answer Backend::GetMessages(const Form& form) {
    return accounts.InSession(Field(form, "sessionId"), [&](Session& session) -> Answer {
        const auto game = games.Load(session.account);
        return {
            200,
            Json::Object({{"messages", messages.WaitingFor(session.account, game->state.Messages)}}).Write()};
    });
}

Answer Backend::GetPublishedVersion(const Form&) {
    return {200, Json::Object({{"version", published.version}, {"link", published.link}}).Write()};
}

/// Savegames from before there was a database. No account of this backend is that old.
Answer Backend::SyncSavegames(const Form& form) {
    constexpr int64_t kLatestSeconds = 600;
    const int64_t now = SecondsNow();
    engine::WebForm fields(form.begin(), form.end());
    std::erase_if(fields, [](const auto& field) { return field.first == "auth"; });
    const std::string signature = admintool::AdminHelper::Sign(BackendKeys::Instance().SigningKey, fields);
    if (std::abs(now - NumberIn<int64_t>(form, "timestamp")) > kLatestSeconds ||
        !IsSameSecret(engine::BytesOf(Field(form, "auth")), engine::BytesOf(signature)))
        return {403, "ERR_SIGNATURE"};
    return accounts.InSession(Field(form, "sessionId"), [&](Session&) -> Answer {
        return {200, Json::Object({{"files", Json::List()}}).Write()};
    });
}

/// There are no such files, but the game that took their place can be described.
Answer Backend::GetSavegameSummary(const Form& form) {
    const std::lock_guard lock(mutex);
    const auto account = community.AccountOf(Field(form, "fbToken"));
    if (!account) return {401, "ERR_TOKEN"};
    const auto game = games.Load(*account);
    const auto& progress = game->state.Statistics.progress;
    const auto pair = [](const char* key, int64_t value) {
        return Json::Object({{"key", key}, {"value", std::to_string(value)}});
    };
    return {200, Json::Object({{"savedFiles", Json::List()},
                               {"meta", Json::List({pair("Dimension", progress.Dimension),
                                                    pair("HighestSector", progress.HighestSector())})}})
                     .Write()};
}

}  // namespace velmora::backend
