#pragma once

// The messages that players send each other through the backend. The numbers are part of the protocol and
// must never change.

#include <cstdint>
#include <string>

#include "gamedb/RecordFields.h"

namespace velmora {

enum class MQCategory : int32_t { Unknown, Friends_Mgmt, Mailbox };

/// Commands of the category Friends_Mgmt. "Invited" is a question to the player; the others answer or
/// withdraw an invitation, or end a friendship.
enum class FriendsCommand : int32_t { Invited = 1, InviteAborted, InviteAccepted, InviteDenied, Canceled };
/// Commands of the category Mailbox.
enum class MailboxCommand : int32_t { FriendsTokenGift = 1 };

/// The data of most messages.
struct InviteData {
    std::string sender, receiver;  // user ids

    void Fields(transaction::db::JsonFields& f) { f.Required("sender", sender), f("receiver", receiver); }
};

}  // namespace velmora
