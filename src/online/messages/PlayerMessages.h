#pragma once

// What players send each other through the backend. The numbers are part of its language and never change.

#include <cstdint>
#include <string>

#include "gamedb/RecordFields.h"

namespace velmora {

enum class MQCategory : int32_t { Unknown, Friends_Mgmt, Mailbox };

/// Of Friends_Mgmt. The first one is a question to the player; the others answer, or end, what they know of.
enum class FriendsCommand : int32_t { Invited = 1, InviteAborted, InviteAccepted, InviteDenied, Canceled };
/// Of Mailbox.
enum class MailboxCommand : int32_t { FriendsTokenGift = 1 };

/// What most of the messages carry.
struct InviteData {
    std::string sender, receiver;  // user ids

    void Fields(transaction::db::JsonFields& f) { f.Required("sender", sender), f("receiver", receiver); }
};

}  // namespace velmora
