#pragma once

// Finds other players to invite: by name, or among those that the backend suggests for today.

#include <optional>

#include "engine/ui/TextField.h"
#include "online/friends/UserInfoManager.h"
#include "online/requests/RequestQueue.h"
#include "screens/friends/FriendsPanelUI.h"

namespace velmora::ui {

class FriendsListInviteUI : public FriendsPanelUI {
public:
    void Fields(engine::FieldList& f) {
        FriendsPanelUI::Fields(f);
        f.Required(FIELDS(SearchText, SearchButton, SearchResults, SuggestedFriends, PleaseWait, NoUsersFound,
                          NoConnection, AlreadyInvited, SelfInvite, AlreadyFriend, IncomingInvite, MaxInvites,
                          MaxFriends));
    }
    void onShow() override;
    void onHide() override;

    void OnCreate() override;
    void OnUpdate() override;

private:
    using Found = std::vector<SearchUserEntry>;

    void onSearchButton();
    void onSearchCallback(const Reply<UserInfoManager::SearchUserResponse>& reply);
    void onUserInvited(FriendEntryUI& entry);
    /// The warning that tells why the player can't invite that user; none when the user can be invited.
    const Warning* FindObstacle(const std::string& userId) const;

    void updateUI();
    void ListSearchResults();
    void updateSuggestedUI();
    void AddPlayer(FriendEntryUI* entry);

    engine::Ref<engine::TextField> SearchText;
    engine::Ref<TutorialAwareButton> SearchButton;
    engine::Ref<engine::Object> SearchResults, SuggestedFriends;  // the headers of the two lists
    engine::Ref<engine::Object> PleaseWait, NoUsersFound, NoConnection;
    Warning AlreadyInvited, SelfInvite, AlreadyFriend, IncomingInvite, MaxInvites, MaxFriends;

    RequestQueue::Id currentSearchRequest = 0;
    std::optional<Found> searchResults;  // none until the backend has answered
    bool suggestedUsersUpdated = false;
    bool wasConnected = true;  // when the player searched
};

}  // namespace velmora::ui
