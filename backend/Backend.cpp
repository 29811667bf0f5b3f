#include "backend/Backend.h"

#include <charconv>
#include <cmath>
#include <ctime>

#include "core/DateTimeUtil.h"
#include "engine/Digests.h"
#include "engine/Log.h"
#include "engine/Platform.h"
#include "gamedb/JsonRecords.h"
#include "online/AdminHelper.h"
#include "online/BackendKeys.h"

using engine::Json;

namespace velmora::backend {

using transaction::TransactionDB;
using transaction::WriteJson;

namespace {

constexpr const char* kBase = "/live";
constexpr size_t kLargestRequest = 8 << 20;

/// Any field may be missing, and is empty then.
const std::string& Field(const std::map<std::string, std::string>& form, const char* name) {
    static const std::string none;
    const auto found = form.find(name);
    return found == form.end() ? none : found->second;
}

template <class Number>
Number NumberOf(const std::string& text) {
    Number number = 0;
    const auto read = std::from_chars(text.data(), text.data() + text.size(), number);
    if (read.ec != std::errc() || read.ptr != text.data() + text.size()) throw kInvalid;
    return number;
}

std::string Unescape(std::string_view text) {
    std::string plain;
    for (size_t i = 0; i < text.size(); ++i) {
        uint8_t byte = 0;
        const char* digits = text.data() + i + 1;
        if (text[i] == '%' && i + 2 < text.size() &&
            std::from_chars(digits, digits + 2, byte, 16).ptr == digits + 2)
            plain += static_cast<char>(byte), i += 2;
        else
            plain += text[i] == '+' ? ' ' : text[i];
    }
    return plain;
}

std::map<std::string, std::string> ReadForm(std::string_view body) {
    std::map<std::string, std::string> form;
    while (!body.empty()) {
        const std::string_view field = body.substr(0, body.find('&'));
        const size_t equals = std::min(field.find('='), field.size());
        form[Unescape(field.substr(0, equals))] = Unescape(field.substr(std::min(equals + 1, field.size())));
        body.remove_prefix(std::min(field.size() + 1, body.size()));
    }
    return form;
}

std::string HttpDate() {
    const std::time_t now = std::time(nullptr);
    std::tm parts{};
    gmtime_r(&now, &parts);
    char text[40];
    std::strftime(text, sizeof text, "%a, %d %b %Y %H:%M:%S GMT", &parts);
    return text;
}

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
    : database(folder + "/backend.db"),
      accounts(database, mutex),
      games(database),
      messages(database),
      log(folder + "/backend.db-wal"),  // the database makes it with its first change
      published(std::move(published)) {}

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
    change.Keep();
    log.Wait();
    return true;
}

// ---- the line ----

void Backend::Serve(httplib::Server& server) {
    server.set_payload_max_length(kLargestRequest);
    // A player who is connected but says nothing must not keep others waiting.
    server.set_keep_alive_max_count(1);
    server.set_read_timeout(5);
    server.new_task_queue = [] { return new httplib::ThreadPool(32); };
    server.set_post_routing_handler([](const httplib::Request&, httplib::Response& response) {
        response.set_header("Date", HttpDate());
    });

    Post(server, "/v2/auth", {{"register", &Backend::Register}, {"login_password", &Backend::LogIn}});
    Post(server, "/v2/gamedb",
         {{"getLastTransactionId", &Backend::GetVersion},
          {"applyTransactions", &Backend::ApplyTransactions},
          {"putDB", &Backend::PutGame},
          {"getDB", &Backend::GetPart}});
    Post(server, "/v2/appversion", {{"", &Backend::GetPublishedVersion}});
    Post(server, "/v2/savegame", {{"sync", &Backend::SyncSavegames}});
    server.Get(std::string(kBase) + "/v2/devmsg", [this](const httplib::Request& request,
                                                         httplib::Response& response) {
        Do(response, [&] { return GetMessages({{"sessionId", request.get_param_value("sessionId")}}); });
    });
}

void Backend::Post(httplib::Server& server, const std::string& path, std::map<std::string, Action> actions) {
    server.Post(kBase + path,
                [this, actions = std::move(actions)](const httplib::Request&, httplib::Response& response,
                                                     const httplib::ContentReader& content) {
                    std::string body;
                    const bool isWhole = content([&](const char* data, size_t size) {
                        body.append(data, size);
                        return body.size() <= kLargestRequest;
                    });
                    if (!isWhole) return;
                    Do(response, [&]() -> Answer {
                        const Form form = ReadForm(body);
                        const auto action = actions.find(Field(form, "action"));
                        if (action == actions.end()) return {400, "ERR_UNKNOWN_ACTION"};
                        return (this->*action->second)(form);
                    });
                });
}

template <class Work>
void Backend::Do(httplib::Response& response, Work work) {
    Answer answer;
    try {
        answer = work();
    } catch (const Refused& refused) {
        answer = {400, refused.word};
    } catch (const std::exception& fault) {
        engine::LogError(fault.what());
        answer = {500, "ERR_INTERNAL"};
    }
    response.status = answer.status;
    response.set_content(answer.text, answer.status == 200 ? "application/json" : "text/plain");
}

template <class Work>
Backend::Answer Backend::InSession(const std::string& sessionId, Work work) {
    const std::lock_guard lock(mutex);
    const auto session = accounts.Find(sessionId);
    if (!session) return {401, "ERR_SESSION"};
    return work(*session);
}

// ---- accounts ----

Backend::Answer Backend::Register(const Form&) {
    const Credentials made = accounts.Register();
    log.Wait();
    return {200, Json::Object({{"userId", made.userId}, {"password", made.password}}).Write()};
}

Backend::Answer Backend::LogIn(const Form& form) {
    const Credentials given{Field(form, "userId"), Field(form, "password")};
    const auto session = accounts.LogIn(given);
    if (!session) return {401, "ERR_CREDENTIALS"};
    return {200, Json::Object({{"userId", given.userId}, {"sessionId", *session}}).Write()};
}

// ---- games ----

Backend::Answer Backend::GetVersion(const Form& form) {
    return InSession(Field(form, "sessionId"), [&](Session& session) -> Answer {
        return {200, Describe(*games.Load(session.account))};
    });
}

Backend::Answer Backend::ApplyTransactions(const Form& form) {
    const auto text = engine::FromBase64(Field(form, "transactions"));
    const auto records =
        text ? Json::Parse({reinterpret_cast<const char*>(text->data()), text->size()}) : std::nullopt;
    if (!records) throw kInvalid;
    const Answer answer = InSession(Field(form, "sessionId"), [&](Session& session) -> Answer {
        Change change(database);
        const auto game = games.Apply(session.account, *records);
        change.Keep();
        return {200, Describe(*game)};
    });
    log.Wait();
    return answer;
}

Backend::Answer Backend::PutGame(const Form& form) {
    const auto bytes = engine::FromBase64(Field(form, "db"));
    if (!bytes) throw kInvalid;
    const auto version = NumberOf<uint64_t>(Field(form, "latestTransaction"));
    const TakenRecord last{NumberOf<uint64_t>(Field(form, "lastRecord")),
                           NumberOf<int64_t>(Field(form, "lastTimestamp"))};
    const Answer answer = InSession(Field(form, "sessionId"), [&](Session& session) -> Answer {
        Change change(database);
        const auto game = games.Replace(session.account, version, *bytes, last);
        change.Keep();
        return {200, Describe(*game)};
    });
    log.Wait();
    return answer;
}

Backend::Answer Backend::GetPart(const Form& form) {
    if (Field(form, "authType") != "session") return {400, "ERR_AUTH_TYPE"};
    return InSession(Field(form, "token"), [&](Session& session) -> Answer {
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
}

// ---- the rest ----

Backend::Answer Backend::GetMessages(const Form& form) {
    return InSession(Field(form, "sessionId"), [&](Session& session) -> Answer {
        const auto game = games.Load(session.account);
        return {
            200,
            Json::Object({{"messages", messages.WaitingFor(session.account, game->state.Messages)}}).Write()};
    });
}

Backend::Answer Backend::GetPublishedVersion(const Form&) {
    return {200, Json::Object({{"version", published.version}, {"link", published.link}}).Write()};
}

/// Savegames from before there was a database. No account of this backend is that old.
Backend::Answer Backend::SyncSavegames(const Form& form) {
    constexpr int64_t kLatestSeconds = 600;
    const int64_t now = util::DateTimeUtil::ToUnixtime(engine::TheClock().UtcNow());
    engine::WebForm fields(form.begin(), form.end());
    std::erase_if(fields, [](const auto& field) { return field.first == "auth"; });
    const std::string signature = admintool::AdminHelper::Sign(BackendKeys::Instance().SigningKey, fields);
    if (std::abs(now - NumberOf<int64_t>(Field(form, "timestamp"))) > kLatestSeconds ||
        !IsSameSecret(engine::BytesOf(Field(form, "auth")), engine::BytesOf(signature)))
        return {403, "ERR_SIGNATURE"};
    return InSession(Field(form, "sessionId"), [&](Session&) -> Answer {
        return {200, Json::Object({{"files", Json::List()}}).Write()};
    });
}

}  // namespace velmora::backend
