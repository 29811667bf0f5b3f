#include "backend/Messages.h"

#include <algorithm>

#include "backend/Clock.h"
#include "online/messages/DevMsg.h"

using engine::Json;

namespace velmora::backend {

namespace {

bool CanBeDone(const Json& action) {
    const auto known = DevMsg::DevMsgRegistry::Get(action["type"].Text());
    return known && known->FromJson(action["payload"].Write()) && action["payload"]["Pass"].Text().empty();
}

}  // namespace

Messages::Messages(Database& database, Accounts& accounts, Games& games)
    : database(database), accounts(accounts), games(games) {
    database.Run(
        "CREATE TABLE IF NOT EXISTS messages"
        "(number INTEGER PRIMARY KEY, account INTEGER NOT NULL, created INTEGER NOT NULL, content TEXT NOT "
        "NULL);"
        "CREATE INDEX IF NOT EXISTS messagesOfAccount ON messages(account)");
}

void Messages::Serve(Line& line) { line.Get("/v2/devmsg", this, &Messages::GetWaiting); }

bool Messages::Send(int64_t account, const std::string& text) {
    const auto content = Json::Parse(text);
    if (!content || !(*content)["message"].Is(Json::Kind::Text)) return false;
    if (!std::ranges::all_of((*content)["actions"].Items(), CanBeDone)) return false;
    database("INSERT INTO messages(account, created, content) VALUES(?1, ?2, ?3)")
        .With(account, SecondsNow(), content->Write())
        .Run();
    return true;
}

Answer Messages::GetWaiting(const Form& form) {
    const int64_t account = accounts.SessionIn(form).account;
    const auto game = games.Load(account);
    Json messages = Json::List();
    Statement& row =
        database("SELECT number, created, content FROM messages WHERE account = ?1 ORDER BY number")
            .With(account);
    while (row.Next()) {
        const std::string id = "message-" + std::to_string(row.Integer(0));
        const auto content = Json::Parse(row.Text(2));
        if (!content || game->state.Messages.devMessages.hasAckedMsgId(id)) continue;
        Json actions = Json::List();
        for (const Json& action : (*content)["actions"].Items())  // the game expects each payload as a text
            actions.Add(Json::Object({{"type", action["type"]}, {"payload", action["payload"].Write()}}));
        messages.Add(Json::Object({{"created", row.Integer(1)},
                                   {"ack", 0},
                                   {"msgId", id},
                                   {"message", (*content)["message"]},
                                   {"actions", std::move(actions)}}));
    }
    return Json::Object({{"messages", std::move(messages)}});
}

}  // namespace velmora::backend
