#pragma once

// Books what other players answered: an invitation accepted, refused or withdrawn, a friendship ended. The
// player's own invitations and answers travel with the uploaded records.

#include <string>
#include <vector>

#include "rules/Manager.h"

namespace velmora {

class FriendsManager : public Manager<FriendsManager> {
public:
    /// Before the mailbox, which shows what is left.
    void Initialize();
    /// Asks for the profiles of everybody on the friends screen.
    void PrefetchFriendsData();
    bool DataLoaded() const;

    /// With those who were invited and haven't answered.
    static int FriendsCount();
    /// For one more.
    static bool HasRoom();
    /// One gift a day to each friend.
    static bool CanSendGift(const std::string& userId);

private:
    void onMQUpdated();

    bool initialized = false;
};

}  // namespace velmora
