#include "backend/Restores.h"

#include "gamedb/JsonRecords.h"

using engine::Json;

namespace velmora::backend {

using transaction::TransactionDB;
using transaction::WriteJson;

namespace {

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

Restores::Restores(Accounts& accounts, Games& games, LinkedPasses& community, LinkedPasses& gameService)
    : accounts(accounts), games(games), community(community), gameService(gameService) {}

void Restores::Serve(Line& line) {
    line.Post("/v2/gamedb", this,
              {{"getDB", &Restores::GetPart},
               {"infoFB", &Restores::Describe},
               {"infoGoogle", &Restores::Describe}});
}

Session& Restores::SessionFor(const Form& form) {
    const std::string &kind = Field(form, "authType"), &token = Field(form, "token");
    if (kind == "session") return accounts.FindSession(token);
    if (kind != "facebook" && kind != "google") throw kUnknownToken;
    return accounts.OpenFor(token, (kind == "facebook" ? community : gameService).AccountOf(token));
}

Answer Restores::GetPart(const Form& form) {
    Session& session = SessionFor(form);
    const std::string& name = Field(form, "partitionId");
    if (name == "user")
        return Json::Object({{"partitionId", name},
                             {"userId", session.credentials.userId},
                             {"password", session.credentials.password}});
    if (!session.restored || name == "ship") {
        const auto game = games.Load(session.account);
        session.restored = {game, &game->state};
    }
    const auto* part = FindPart(*session.restored, name);
    if (!part) throw Refused{"ERR_PARTITION"};
    Json json = part->WritePartition();
    json.Set("partitionId", name);
    json.Set("v", WriteJson(session.restored->LatestTransaction()));
    return json;
}

Answer Restores::Describe(const Form& form) {
    LinkedPasses& door = Field(form, "action") == "infoFB" ? community : gameService;
    const int64_t account = door.AccountOf(Field(form, "token"));
    const auto game = games.Load(account);
    const auto& progress = game->state.Statistics.progress;
    return Json::Object({{"dbId", WriteJson(game->state.LatestTransaction())},
                         {"highestSector", progress.HighestSector()},
                         {"dimension", progress.Dimension},
                         {"userId", accounts.NameOf(account)}});
}

}  // namespace velmora::backend
