#pragma once

// Invitations, friendships and gifts. A player's device uploads them among its records; the other player's
// device gets them as messages (online/messages/PlayerMessages.h). Each device keeps its own list of friends,
// which may be out of date. So after each record the backend compares the device's list with its own tables,
// and corrects whichever is wrong.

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

    void Serve(Router& router) override;
    /// Called for each new record of a player's device, with the list of friends that the device has shown
    /// since that record.
    void OnRecord(int64_t player, const engine::Json& record, const transaction::db::InventoryFriends& shown);

    /// Called when a device has replaced lost records by its whole game: the lost ones may have held
    /// invitations, answers and handled messages, so everything is compared.
    void Compare(int64_t player, const transaction::db::InventoryFriends& shown,
                 const transaction::db::MQMessages& handled);

    /// Raised when a player's device begins to fetch its messages.
    engine::Event<int64_t> PlayerCame;

    // What a player does

    /// If too many invitations wait for the other player, the oldest one is refused.
    void Invite(int64_t player, int64_t other);
    void Accept(int64_t player, int64_t inviter);
    /// The day is the one on which the device has booked the gift, which is in the past if it was offline.
    /// Only one gift for each day reaches the other player.
    void SendGift(int64_t player, int64_t other, int tokens, int64_t day);

    // For simulated pilots, who have no device (Pilots.h). Times are Unix seconds.

    /// Those whom the player invited before that time, and who haven't answered.
    std::vector<int64_t> InvitedBy(int64_t player, int64_t before);
    /// Friends who haven't sent the player a gift since that time.
    std::vector<int64_t> WithoutGiftSince(int64_t player, int64_t time);

private:
    void Take(transaction::TransactionV1Type kind, int64_t player, int64_t other, const engine::Json& record);
    void Reconcile(int64_t player, int64_t other, const transaction::db::InventoryFriends& shown);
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

    Database& database;
    Accounts& accounts;
};

}  // namespace velmora::backend
