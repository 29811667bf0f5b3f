#pragma once

// Invitations, friendships and gifts. A player's device tells them among its records; the other player's
// device reads them as messages (online/messages/PlayerMessages.h). Both sides hold a list of friends of
// their own, and act on what they have read so far. So after each record the backend compares the device's
// list with what is true, and mends whichever is wrong.

#include <optional>
#include <string>
#include <vector>

#include "backend/Accounts.h"
#include "engine/Callback.h"
#include "gamedb/TransactionV1Type.h"
#include "gamedb/model/InventoryFriends.h"
#include "gamedb/model/MQMessages.h"
#include "online/messages/PlayerMessages.h"

namespace velmora::backend {

class Friends : public Service {
public:
    Friends(Database& database, Accounts& accounts);

    void Serve(Line& line) override;
    /// That player's device has booked it, and the backend has just taken it. Since then the device shows
    /// these friends.
    void OnRecord(int64_t player, const engine::Json& record, const transaction::db::InventoryFriends& shown);

    /// A whole game came in place of lost records, which may have told some of this, and which messages the
    /// device has handled.
    void Compare(int64_t player, const transaction::db::InventoryFriends& shown,
                 const transaction::db::MQMessages& handled);

    /// Somebody is about to read their messages.
    engine::Event<int64_t> PlayerCame;

    // What a player does

    /// Of too many that wait for the other, the oldest is refused.
    void Invite(int64_t player, int64_t other);
    void Accept(int64_t player, int64_t inviter);
    /// The day is the device's own, which isn't always today: it may have been offline. One gift a day
    /// reaches the other.
    void SendGift(int64_t player, int64_t other, int tokens, int64_t day);

    // What a player who has no device must know. Times are Unix seconds.

    /// Who was invited before that time, and hasn't answered.
    std::vector<int64_t> InvitedBy(int64_t player, int64_t before);
    /// Friends whose last gift to the player, if any, is older.
    std::vector<int64_t> WithoutGiftSince(int64_t player, int64_t time);

private:
    void Take(transaction::TransactionV1Type kind, int64_t player, int64_t other, const engine::Json& record);
    void Agree(int64_t player, int64_t other, const transaction::db::InventoryFriends& shown);
    void Refuse(int64_t player, int64_t inviter);
    void Part(int64_t player, int64_t other);

    bool AreFriends(int64_t player, int64_t other);
    bool HasInvited(int64_t player, int64_t other);
    bool EndFriendship(int64_t player, int64_t other);
    bool TakeInvitation(int64_t inviter, int64_t player);

    void Send(int64_t from, int64_t to, FriendsCommand command);
    void Send(int64_t from, int64_t to, MQCategory category, int command, int count);
    std::optional<int64_t> InviterIn(int64_t player, const std::string& message);
    void Forget(int64_t player, const std::string& message);
    void Unsend(int64_t from, int64_t to, FriendsCommand command);
    void SendOnly(int64_t from, int64_t to, std::optional<FriendsCommand> command);
    Answer GetMessages(const Form& form);
    std::vector<int64_t> List(Statement& players);

    Database& database;
    Accounts& accounts;
};

}  // namespace velmora::backend
