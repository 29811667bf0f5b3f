#pragma once

// Invitations, friendships and gifts. A player's device tells them among its records; the other player's
// device reads them as messages (online/PlayerMessages.h). Both sides hold a list of friends of their own, so
// whoever answers what is no longer true is told so, and the two lists agree again.

#include <string>
#include <vector>

#include "backend/Accounts.h"
#include "engine/Callback.h"
#include "gamedb/model/InventoryFriends.h"
#include "online/messages/PlayerMessages.h"

namespace velmora::backend {

class Friends : public Service {
public:
    Friends(Database& database, Accounts& accounts);

    void Serve(Line& line) override;
    /// That player's device has booked it, and the backend has just taken it.
    void OnRecord(int64_t player, const engine::Json& record);

    /// A whole game came in place of lost records, which may have told some of this.
    void Compare(int64_t player, const transaction::db::InventoryFriends& game);

    /// Somebody is about to read their messages.
    engine::Event<int64_t> PlayerCame;

    // What a player does

    void Invite(int64_t player, int64_t other);
    void Accept(int64_t player, int64_t inviter);
    void SendGift(int64_t player, int64_t other, int tokens);

    // What a player who has no device must know. Times are Unix seconds.

    /// Who was invited before that time, and hasn't answered.
    std::vector<int64_t> InvitedBy(int64_t player, int64_t before);
    /// Friends whose last gift to the player, if any, is older.
    std::vector<int64_t> WithoutGiftSince(int64_t player, int64_t time);

private:
    void Withdraw(int64_t player, int64_t other);
    void Refuse(int64_t player, int64_t inviter);
    void Part(int64_t player, int64_t other);

    bool AreFriends(int64_t player, int64_t other);
    bool EndFriendship(int64_t player, int64_t other);
    bool TakeInvitation(int64_t inviter, int64_t player);

    void Send(int64_t from, int64_t to, FriendsCommand command);
    void Send(int64_t from, int64_t to, MQCategory category, int command, int count);
    void Forget(int64_t player, const std::string& message);
    void Unsend(int64_t from, int64_t to, FriendsCommand command);
    Answer GetMessages(const Form& form);
    std::vector<int64_t> List(Statement& players);

    Database& database;
    Accounts& accounts;
};

}  // namespace velmora::backend
