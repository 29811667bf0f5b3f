/*
 * Answers both kinds of request at "/v2/savegame" with an empty list of files. Sync wants a signed
 * form and a session, and returns nothing else. Describe finds the account by a token of the
 * community and adds two numbers from its game in the database.
 */
#include "backend/OldSavegames.h"

#include "backend/Clock.h"
#include "online/requests/AdminHelper.h"
#include "online/requests/BackendKeys.h"

using engine::Json;

namespace velmora::backend {

namespace {

// Signs the received fields again and compares the result with "auth", which is left out because a
// signature can't cover itself. The timestamp is among the signed fields, so it can't be renewed
// without a new signature. At second 10000, timestamps from 9400 to 10600 are accepted, and 9399
// is refused.
void ExpectSigned(const Form& form) {
    constexpr int64_t kLatestSeconds = 600;
    const int64_t now = SecondsNow(), timestamp = NumberIn<int64_t>(form, "timestamp");
    engine::WebForm fields(form.fields.begin(), form.fields.end());
    std::erase_if(fields, [](const auto& field) { return field.first == "auth"; });
    const std::string signature = admintool::AdminHelper::Sign(BackendKeys::Instance().SigningKey, fields);
    if (timestamp < now - kLatestSeconds || timestamp > now + kLatestSeconds ||
        !ConstantTimeEqual(engine::BytesOf(Field(form, "auth")), engine::BytesOf(signature)))
        throw Refused{"ERR_SIGNATURE", 403};
}

}  // namespace

OldSavegames::OldSavegames(Accounts& accounts, Games& games, LinkedPasses& community)
    : accounts(accounts), games(games), community(community) {}

void OldSavegames::Serve(Router& router) {
    router.Post("/v2/savegame", this, {{"sync", &OldSavegames::Sync}});
    router.Get("/v2/savegame", this, &OldSavegames::Describe);
}

Answer OldSavegames::Sync(const Form& form) {
    ExpectSigned(form);
    accounts.SessionIn(form);
    return Json::Object({{"files", Json::List()}});
}

Answer OldSavegames::Describe(const Form& form) {
    const auto game = games.Load(community.AccountOf(Field(form, "fbToken")));
    const auto& progress = game->state.Statistics.progress;
    // Both numbers are sent as text: a highest sector of 120 becomes the value "120".
    const auto pair = [](const char* key, int64_t value) {
        return Json::Object({{"key", key}, {"value", std::to_string(value)}});
    };
    return Json::Object({{"savedFiles", Json::List()},
                         {"meta", Json::List({pair("Dimension", progress.Dimension),
                                              pair("HighestSector", progress.HighestSector())})}});
}

}  // namespace velmora::backend
