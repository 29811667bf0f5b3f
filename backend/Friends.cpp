#include "backend/Friends.h"

#include <algorithm>
#include <charconv>
#include <cstdio>
#include <set>

#include "actions/FriendTransactions.h"
#include "backend/Clock.h"

using engine::Json;

namespace velmora::backend {

using transaction::db::InventoryFriends;

namespace {

constexpr int64_t kSecondsUntilExpiry = 7 * 24 * 3600;  // invitations and gifts wait no longer
/// Devices may show an expired message for some days more. For that long, too, their games must remember
/// which messages they have handled.
constexpr int64_t kSecondsOfMemory = kSecondsUntilExpiry + 3 * 24 * 3600;
constexpr int kMessagesOfAPage = 50;
constexpr int64_t kMostInvitations = 50;  // waiting for one player, who can't have more friends

/// The number identifies the message; the game expects the time in front of it.
std::string MessageId(int64_t created, int64_t number) {
    char text[48];
    std::snprintf(text, sizeof text, "%010lld_%lld", static_cast<long long>(created),
                  static_cast<long long>(number));
    return text;
}

/// The number in a message's id; 0 when it is no such id.
int64_t NumberOf(const std::string& message) {
    int64_t number = 0;
    const size_t start = message.find('_') + 1;
    std::from_chars(message.data() + start, message.data() + message.size(), number);
    return number;
}

}  // namespace

Friends::Friends(Database& database, Accounts& accounts) : database(database), accounts(accounts) {
    database.Run(
        "CREATE TABLE IF NOT EXISTS invitations"
        "(player INTEGER, other INTEGER, created INTEGER NOT NULL, PRIMARY KEY(player, other)) WITHOUT ROWID;"
        "CREATE INDEX IF NOT EXISTS invitationsOf ON invitations(other, created);"
        // Each friendship has two rows, one for each player. "lastGift" is when "player" last sent a gift to
        // "other".
        "CREATE TABLE IF NOT EXISTS friendships"
        "(player INTEGER, other INTEGER, lastGift INTEGER NOT NULL DEFAULT 0, PRIMARY KEY(player, other)) "
        "WITHOUT ROWID;"
        // The gifts of the last days. "day" is the date on the device that has sent the gift.
        "CREATE TABLE IF NOT EXISTS gifts"
        "(player INTEGER, other INTEGER, day INTEGER, sent INTEGER NOT NULL, PRIMARY KEY(player, other, day))"
        " WITHOUT ROWID;"
        "CREATE TABLE IF NOT EXISTS playerMessages"
        "(number INTEGER PRIMARY KEY AUTOINCREMENT, receiver INTEGER NOT NULL, sender INTEGER NOT NULL,"
        " created INTEGER NOT NULL, category INTEGER NOT NULL, command INTEGER NOT NULL, count INTEGER NOT "
        "NULL);"
        "CREATE INDEX IF NOT EXISTS playerMessagesOfReceiver ON playerMessages(receiver, number);"
        "CREATE INDEX IF NOT EXISTS playerMessagesBetween ON playerMessages(receiver, sender)");
    // If the machine's clock was ahead, some times lie in the future, and invitations and gifts would wait
    // until then.
    for (const char* late : {"UPDATE invitations SET created = ?1 WHERE created > ?1",
                             "UPDATE friendships SET lastGift = ?1 WHERE lastGift > ?1",
                             "UPDATE gifts SET sent = ?1 WHERE sent > ?1"})
        database(late).With(SecondsNow()).Run();
}

// ---- records from the devices ----

void Friends::OnRecord(int64_t player, const Json& record, const InventoryFriends& shown) {
    using enum transaction::TransactionV1Type;
    const auto kind = static_cast<transaction::TransactionV1Type>(record["cmd"].Int());
    if (kind < InviteFriend || kind > DenyFriendInvite_v2) return;
    Forget(player, record["msg"].Text());
    const int64_t other = accounts.FindOrAddFriend(record["id"].Text()).value_or(player);
    if (other == player) return;
    Take(kind, player, other, record);
    Reconcile(player, other, shown);
}

void Friends::Take(transaction::TransactionV1Type kind, int64_t player, int64_t other, const Json& record) {
    using enum transaction::TransactionV1Type;
    switch (kind) {
        case InviteFriend:
            return Invite(player, other);
        case AcceptFriendInvite:
        case AcceptFriendInvite_v2:
            return Accept(player, other);
        case DenyFriendInvite:
        case DenyFriendInvite_v2:
            return Refuse(player, other);
        case AbortFriendInvite:
        case CancelFriendship:
            return Part(player, other);
        case SendFriendGift:
            return SendGift(player, other, record["co"].Int(), record["time"].Long());
        default:
            return;
    }
}

/// Sends the device a message when it wrongly shows a friend or an invitation. If the backend has one that
/// the device doesn't know of, that one ends, since there is no message to add it. Older messages from the
/// other player would contradict this, and are deleted.
void Friends::Reconcile(int64_t player, int64_t other, const InventoryFriends& shown) {
    const std::string userId = accounts.UserIdOf(other);
    const bool showsFriend = shown.IsFriend(userId), showsInvitation = shown.IsInvited(userId);
    if (AreFriends(player, other)) {
        if (!showsFriend && !showsInvitation) return Part(player, other);
        return SendOnly(other, player,
                        showsFriend ? std::nullopt : std::optional(FriendsCommand::InviteAccepted));
    }
    if (!showsInvitation) Part(player, other);
    if (showsInvitation && !HasInvited(player, other))
        SendOnly(other, player, FriendsCommand::InviteDenied);
    else
        SendOnly(other, player, showsFriend ? std::optional(FriendsCommand::Canceled) : std::nullopt);
}

void Friends::Compare(int64_t player, const InventoryFriends& shown,
                      const transaction::db::MQMessages& handled) {
    for (const std::string& id : shown.GetFriends())
        if (const auto other = accounts.FindByUserId(id)) Accept(player, *other);
    for (const std::string& message : handled.Messages()) {
        if (const auto inviter = InviterIn(player, message)) Refuse(player, *inviter);  // it wasn't accepted
        Forget(player, message);
    }
    for (const std::string& id : shown.GetOutgoingInvites())
        if (const auto other = accounts.FindByUserId(id); other && !HasInvited(player, *other))
            Invite(player, *other);
    std::set<int64_t> others;
    for (const auto& ids : {shown.GetFriends(), shown.GetOutgoingInvites()})
        for (const std::string& id : ids)
            if (const auto other = accounts.FindOrAddFriend(id)) others.insert(*other);
    for (const auto& known : {InvitedBy(player, INT64_MAX), WithoutGiftSince(player, INT64_MAX)})
        others.insert(known.begin(), known.end());
    for (const int64_t other : others) Reconcile(player, other, shown);
}

void Friends::Invite(int64_t player, int64_t other) {
    if (player == other || AreFriends(player, other)) return;
    database("INSERT OR REPLACE INTO invitations(player, other, created) VALUES(?1, ?2, ?3)")
        .With(player, other, SecondsNow())
        .Run();
    Send(player, other, FriendsCommand::Invited);
    // Somebody with a thousand accounts mustn't fill the other's mailbox.
    const auto oldest = database(
                            "SELECT player FROM invitations WHERE other = ?1 "
                            "ORDER BY created DESC, player DESC LIMIT 1 OFFSET ?2")
                            .With(other, kMostInvitations)
                            .OnlyNumber();
    if (oldest) Refuse(other, *oldest);
}

/// Does nothing when the invitation was withdrawn.
void Friends::Accept(int64_t player, int64_t inviter) {
    if (AreFriends(player, inviter) || !TakeInvitation(inviter, player)) return;
    TakeInvitation(player, inviter);  // each may have invited the other
    database("INSERT INTO friendships(player, other) VALUES(?1, ?2), (?2, ?1)").With(player, inviter).Run();
    Send(player, inviter, FriendsCommand::InviteAccepted);
}

void Friends::Refuse(int64_t player, int64_t inviter) {
    const bool wasInvited = TakeInvitation(inviter, player);
    if (EndFriendship(player, inviter) || wasInvited) Send(player, inviter, FriendsCommand::InviteDenied);
}

/// Withdraws an invitation, or ends a friendship. There is no message about a withdrawn invitation: the other
/// player's game stores the id of each message that it has handled, and strangers could make it grow without
/// end. If the invitation was accepted meanwhile, the friendship ends.
void Friends::Part(int64_t player, int64_t other) {
    TakeInvitation(player, other);
    if (EndFriendship(player, other)) Send(player, other, FriendsCommand::Canceled);
}

void Friends::SendGift(int64_t player, int64_t other, int tokens, int64_t day) {
    // A device that was offline sends gifts for several days at once, but no more than can wait for the other
    // player.
    constexpr int64_t most = kSecondsUntilExpiry / (24 * 3600) + 1;
    if (!AreFriends(player, other) || tokens <= 0) return;
    const int64_t now = SecondsNow();
    database("DELETE FROM gifts WHERE player = ?1 AND other = ?2 AND sent < ?3")
        .With(player, other, now - kSecondsUntilExpiry)
        .Run();
    const auto isTaken = database(
                             "INSERT INTO gifts(player, other, day, sent) SELECT ?1, ?2, ?3, ?4 "
                             "WHERE (SELECT count(*) FROM gifts WHERE player = ?1 AND other = ?2) < ?5 "
                             "ON CONFLICT DO NOTHING RETURNING 1")
                             .With(player, other, day, now, most)
                             .OnlyNumber();
    if (!isTaken) return;
    database("UPDATE friendships SET lastGift = ?3 WHERE player = ?1 AND other = ?2")
        .With(player, other, now)
        .Run();
    Send(player, other, MQCategory::Mailbox, static_cast<int>(MailboxCommand::FriendsTokenGift),
         std::min(tokens, transaction::kFriendGift));
}

// ---- invitations and friendships ----

bool Friends::AreFriends(int64_t player, int64_t other) {
    return database("SELECT 1 FROM friendships WHERE player = ?1 AND other = ?2")
        .With(player, other)
        .OnlyNumber()
        .has_value();
}

bool Friends::HasInvited(int64_t player, int64_t other) {
    return database("SELECT 1 FROM invitations WHERE player = ?1 AND other = ?2")
        .With(player, other)
        .OnlyNumber()
        .has_value();
}

bool Friends::EndFriendship(int64_t player, int64_t other) {
    if (!AreFriends(player, other)) return false;
    database("DELETE FROM friendships WHERE (player = ?1 AND other = ?2) OR (player = ?2 AND other = ?1)")
        .With(player, other)
        .Run();
    return true;
}

/// Deletes an invitation and its message, so that nobody can answer it any more. False when there was none.
bool Friends::TakeInvitation(int64_t inviter, int64_t player) {
    const auto taken = database("DELETE FROM invitations WHERE player = ?1 AND other = ?2 RETURNING 1")
                           .With(inviter, player)
                           .OnlyNumber();
    Unsend(inviter, player, FriendsCommand::Invited);
    return taken.has_value();
}

std::vector<int64_t> Friends::InvitedBy(int64_t player, int64_t before) {
    return database("SELECT other FROM invitations WHERE player = ?1 AND created < ?2")
        .With(player, before)
        .Numbers();
}

std::vector<int64_t> Friends::WithoutGiftSince(int64_t player, int64_t time) {
    return database(
               "SELECT f.player FROM friendships mine JOIN friendships f ON f.player = mine.other AND "
               "f.other = ?1 WHERE mine.player = ?1 AND f.lastGift < ?2")
        .With(player, time)
        .Numbers();
}

// ---- messages ----

/// Replaces an earlier message with the same command.
void Friends::Send(int64_t from, int64_t to, FriendsCommand command) {
    Unsend(from, to, command);
    Send(from, to, MQCategory::Friends_Mgmt, static_cast<int>(command), 0);
}

void Friends::Unsend(int64_t from, int64_t to, FriendsCommand command) {
    database(
        "DELETE FROM playerMessages WHERE receiver = ?1 AND sender = ?2 AND category = ?3 AND command = ?4")
        .With(to, from, static_cast<int64_t>(MQCategory::Friends_Mgmt), static_cast<int64_t>(command))
        .Run();
}

/// Of one player's messages to the other that answer an invitation or end a friendship, leaves only this
/// command, and sends it if it isn't there. Invitations stay.
void Friends::SendOnly(int64_t from, int64_t to, std::optional<FriendsCommand> command) {
    const auto category = static_cast<int64_t>(MQCategory::Friends_Mgmt);
    const auto question = FriendsCommand::Invited;
    database(
        "DELETE FROM playerMessages "
        "WHERE receiver = ?1 AND sender = ?2 AND category = ?3 AND command NOT IN (?4, ?5)")
        .With(to, from, category, static_cast<int64_t>(question),
              static_cast<int64_t>(command.value_or(question)))
        .Run();
    if (!command) return;
    const auto isWaiting = database(
                               "SELECT 1 FROM playerMessages WHERE receiver = ?1 AND sender = ?2 AND "
                               "category = ?3 AND command = ?4")
                               .With(to, from, category, static_cast<int64_t>(*command))
                               .OnlyNumber();
    if (!isWaiting) Send(from, to, *command);
}

/// Each number begins with the time. Games remember the numbers of handled messages, so none may be used
/// twice, even when the backend is reset to an older backup.
void Friends::Send(int64_t from, int64_t to, MQCategory category, int command, int count) {
    database(
        "INSERT INTO playerMessages(number, receiver, sender, created, category, command, count) "
        "SELECT max(?3 * 1000, ifnull(max(seq), 0) + 1), ?1, ?2, ?3, ?4, ?5, ?6 "
        "FROM sqlite_sequence WHERE name = 'playerMessages'")
        .With(to, from, SecondsNow(), static_cast<int64_t>(category), command, count)
        .Run();
}

/// The sender of an invitation; none when the message isn't one.
std::optional<int64_t> Friends::InviterIn(int64_t player, const std::string& message) {
    return database(
               "SELECT sender FROM playerMessages "
               "WHERE number = ?1 AND receiver = ?2 AND category = ?3 AND command = ?4")
        .With(NumberOf(message), player, static_cast<int64_t>(MQCategory::Friends_Mgmt),
              static_cast<int64_t>(FriendsCommand::Invited))
        .OnlyNumber();
}

/// Deletes a message that the player has handled.
void Friends::Forget(int64_t player, const std::string& message) {
    if (message.empty()) return;
    database("DELETE FROM playerMessages WHERE number = ?1 AND receiver = ?2")
        .With(NumberOf(message), player)
        .Run();
}

void Friends::Serve(Router& router) {
    router.Post("/v2/messagequeue", this, {{"get", &Friends::GetMessages}});
}

Answer Friends::GetMessages(const Form& form) {
    const Session& session = accounts.SessionIn(form);
    const std::string& next = Field(form, "nextMsgId");
    Change change(database);
    if (next.empty()) PlayerCame(session.account);
    const int64_t now = SecondsNow();
    // An invitation this old won't be answered any more, not even by a device that was offline. It is
    // refused, which frees its place in the player's list of friends.
    for (const int64_t silent : InvitedBy(session.account, now - kSecondsOfMemory))
        Refuse(silent, session.account);
    database(
        "DELETE FROM playerMessages "
        "WHERE receiver = ?1 AND created < ?2 AND (category = ?3 OR command = ?4)")
        .With(session.account, now - kSecondsUntilExpiry, static_cast<int64_t>(MQCategory::Mailbox),
              static_cast<int64_t>(FriendsCommand::Invited))
        .Run();
    change.Keep();

    Json messages = Json::List();
    std::string following;
    Statement& row = database(
                         "SELECT m.number, m.created, m.category, m.command, m.count, a.userId "
                         "FROM playerMessages m JOIN accounts a ON a.number = m.sender "
                         "WHERE m.receiver = ?1 AND m.number >= ?2 ORDER BY m.number LIMIT ?3")
                         .With(session.account, NumberOf(next), kMessagesOfAPage + 1);
    while (row.Next()) {
        const std::string id = MessageId(row.Integer(1), row.Integer(0));
        if (messages.Items().size() == kMessagesOfAPage) {
            following = id;
            continue;
        }
        Json data = Json::Object({{"sender", row.Text(5)}, {"receiver", session.credentials.userId}});
        if (row.Integer(4) > 0) data.Append("count", row.Integer(4));
        messages.Add(Json::Object({{"userId", session.credentials.userId},
                                   {"msgId", id},
                                   {"category", row.Integer(2)},
                                   {"cmd", row.Integer(3)},
                                   {"data", data.Write()}}));
    }
    // Answers to invitations are kept until the device has handled them. The game forgets which messages it
    // has handled only up to the oldest one that is still here.
    const auto oldest =
        database("SELECT created FROM playerMessages WHERE receiver = ?1 ORDER BY number LIMIT 1")
            .With(session.account)
            .OnlyNumber();
    const int64_t expired = std::min(now - kSecondsOfMemory, oldest.value_or(now));
    Json answer = Json::Object({{"messages", std::move(messages)}, {"expired", expired}});
    if (!following.empty()) answer.Append("nextMsgId", following);
    return answer;
}

}  // namespace velmora::backend
