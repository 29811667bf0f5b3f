/*
 * Checks and stores messages for single accounts, and hands out those that the account's game
 * hasn't acknowledged. Send stores a text only after it has passed every check, including a trial
 * reading by the game's own action classes. GetWaiting neither deletes nor marks a row: it builds
 * an id from the row's number and looks for it in the uploaded game. The form of these ids must
 * therefore stay as it is, or handled messages would be delivered again.
 */
#include "backend/Messages.h"

#include "backend/Authored.h"
#include "backend/Clock.h"
#include "engine/EnumNames.h"
#include "online/messages/DevMsg.h"

using engine::Json;

namespace velmora::backend {

namespace {

using Fault = std::optional<Json::Fault>;

template <class Kind>
bool IsKind(const Json& value) {
    // The number in the message may be one that the enum doesn't have, and then counts as unknown
    // because its name is empty. None does have a name, so it is ruled out separately.
    const std::string_view name = engine::EnumName(static_cast<Kind>(value.Int()));
    return !name.empty() && name != "None";
}

/// Whether this field of a gift has a useful value: an item that exists, or an amount that isn't 0.
bool IsSomething(const std::string& field, const Json& value) {
    if (field == "ItemType") return IsKind<ConsumableItemType>(value);
    if (field == "BoostType") return IsKind<PermanentPremiumBoostType>(value);
    if (field == "EnergyType") return IsKind<EnergyTypes>(value);
    return value.Double() != 0;
}

// Returns the first fault, or none. The order matters: the type has to be known before its fields
// can be compared, and the payload has to be read before its values can be judged.
Fault CheckAction(const Json& action) {
    static const Json example =
        Json::Object({{"type", "GiveDiamonds"}, {"payload", Json::Object({{"Amount", 10}})}});
    if (auto fault = FindOddField(action, example)) return fault;
    const auto at = [&](const std::string& what) { return Json::Fault{action.Line(), what}; };
    const auto known = DevMsg::DevMsgRegistry::Get(action["type"].Text());
    if (!known) return at("there is no action \"" + action["type"].Text() + "\"");
    const Json& payload = action["payload"];
    if (payload.Is(Json::Kind::Null)) return at("the \"payload\" is missing");
    // GetJson is asked twice. Here, before FromJson, it shows which fields this kind of action
    // has; further down it shows the values that were taken from the payload.
    if (auto fault = FindOddField(payload, *Json::Parse(known->GetJson()))) return fault;
    if (!known->FromJson(payload.Write())) return at("a number is too large");
    // Stands above the exception for RestoreGameDB, so that a password is refused there too.
    if (!payload["Pass"].Text().empty()) return at("a password would lie here for everybody to read");
    if (known->Type() == DevMsg::DevMsgType::RestoreGameDB) return std::nullopt;  // needs none of its fields
    // Each field of the action has to be in the payload itself, so one that is left out is refused
    // even if the action would fill it in. For GiveDiamonds, both {} and {"Amount": 0} end with
    // the fault about "Amount".
    const Json given = *Json::Parse(known->GetJson());
    for (const auto& [field, value] : given.Members())
        if (!payload.Find(field) || !IsSomething(field, value))
            return at("it gives nothing without a good \"" + field + "\"");
    return std::nullopt;
}

Fault CheckMessage(const Json& content) {
    static const Json example = Json::Object({{"message", "Thank you!"}, {"actions", Json::List()}});
    if (auto fault = FindOddField(content, example)) return fault;
    if (!content.Find("message")) return Json::Fault{content.Line(), "the \"message\" is missing"};
    for (const Json& action : content["actions"].Items())
        if (auto fault = CheckAction(action)) return fault;
    return std::nullopt;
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

void Messages::Serve(Router& router) { router.Get("/v2/devmsg", this, &Messages::GetWaiting); }

// Numbers keep growing, even when two messages fall into the same second or the clock is set back.
// In second 1000, an empty table gives the larger of 1000000 and 1, which is 1000000; the next
// message gets 1000001.
std::optional<std::string> Messages::Send(int64_t account, const std::string& text) {
    Json::Fault unread;
    const auto content = Json::ParseAuthored(text, unread);
    // For a text that can't be parsed, the fault comes from the parser, so the function returns
    // here and content is never used while it is empty.
    if (const Fault fault = content ? CheckMessage(*content) : unread) return Sentence("The message", *fault);
    // The number begins with the time, like those of Friends.cpp.
    database(
        "INSERT INTO messages(number, account, created, content) "
        "SELECT max(?2 * 1000, ifnull(max(number), 0) + 1), ?1, ?2, ?3 FROM messages")
        .With(account, SecondsNow(), content->Write())
        .Run();
    return std::nullopt;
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
        // A stored text that can't be read is passed over, so that it doesn't hold up the
        // account's other messages.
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
