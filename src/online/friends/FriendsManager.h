#pragma once

// Books what other players answered: an invitation accepted, refused or withdrawn, a friendship ended. The
// player's own invitations and answers travel with the uploaded records.

#include <string>

#include "rules/Manager.h"

namespace velmora {

class FriendsManager : public Manager<FriendsManager> {
public:
    /// Called before the mailbox is initialized, which shows the messages that aren't handled here.
    void Initialize();
    /// Asks for the profiles of everybody on the friends screen.
    void PrefetchFriendsData();
    bool DataLoaded() const;

    /// Including players who were invited and haven't answered.
    static int FriendsCount();
    /// Whether the player can have one more friend.
    static bool HasRoom();
    /// Each friend can get one gift a day.
    static bool CanSendGift(const std::string& userId);

private:
    void onMQUpdated();

    bool initialized = false;
};

}  // namespace velmora
