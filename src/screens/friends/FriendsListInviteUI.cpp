/*
 * Fills one list with two groups: the results of the player's search, then the suggested players.
 * Every change goes through updateUI, which rebuilds both from searchResults,
 * currentSearchRequest, wasConnected and the suggestions. A search sends a request whose answer
 * arrives in onSearchCallback; a request id of 0 means that none is running. A tap on an entry's
 * add button ends in onUserInvited, which looks for an obstacle before it applies the transaction.
 */
#include "screens/friends/FriendsListInviteUI.h"

#include <algorithm>
#include <climits>

#include "actions/FriendTransactions.h"
#include "core/Phase.h"
#include "core/config/GlobalConfig.h"
#include "engine/Platform.h"
#include "gamedb/TransactionDBManager.h"
#include "gamedb/model/Inventory.h"
#include "online/account/NimbraUserService.h"
#include "online/friends/FriendsManager.h"
#include "online/requests/NimbraService.h"

using velmora::transaction::TransactionDBManager;

namespace velmora::ui {

REGISTER_COMPONENT(FriendsListInviteUI, Phase::Interface);

void FriendsListInviteUI::OnCreate() {
    SearchButton->Clicked.Add<&FriendsListInviteUI::onSearchButton>(this);
    SearchText->Entered.Add<&FriendsListInviteUI::onSearchButton>(this);
}

void FriendsListInviteUI::onShow() {
    searchResults.reset();
    wasConnected = true;
    SearchText->SetText("");
    updateUI();
}

void FriendsListInviteUI::onHide() {
    // A late answer would otherwise reach onSearchCallback and fill the list of a hidden panel
    // again.
    NimbraService::Instance().CancelRequest(currentSearchRequest);
    currentSearchRequest = 0;
    FriendsPanelUI::onHide();
}

/// Today's suggestions may arrive while the panel is open.
void FriendsListInviteUI::OnUpdate() {
    // The flag is set by updateSuggestedUI, so this redraws once when the suggestions come in, not
    // at each update.
    if (!suggestedUsersUpdated && UserInfoManager::Instance().SuggestedUsersAreUpdated()) updateUI();
}

// ---- search ----

void FriendsListInviteUI::onSearchButton() {
    if (SearchText->GetText().empty()) return;
    NimbraService& backend = NimbraService::Instance();
    const NimbraUserService& account = NimbraUserService::Instance();
    // Only the newest search may answer; an older reply could overwrite its results.
    backend.CancelRequest(currentSearchRequest);
    currentSearchRequest = 0;
    searchResults.reset();
    // Without a session nothing is sent, and updateUI shows NoConnection instead of PleaseWait.
    wasConnected = account.HasSessionId();
    if (wasConnected)
        currentSearchRequest = backend.Send(
            "/v2/discover",
            {{"action", "search"}, {"sessionId", account.SessionId()}, {"query", SearchText->GetText()}},
            this, &FriendsListInviteUI::onSearchCallback);
    updateUI();
}

void FriendsListInviteUI::onSearchCallback(const Reply<UserInfoManager::SearchUserResponse>& reply) {
    currentSearchRequest = 0;
    if (reply.status == 401) {  // the backend has started anew: the next search finds a new session
        NimbraUserService::Instance().InvalidateSession();
        wasConnected = false;
        return updateUI();
    }
    // A reply without an answer counts as an empty result, which is different from no result: it
    // makes NoUsersFound appear.
    searchResults = reply.answer ? reply.answer->result : Found{};
    // An entry without an id couldn't be invited or looked up.
    std::erase_if(*searchResults, [](const SearchUserEntry& user) { return user.userId.empty(); });
    std::vector<std::string> ids;
    for (const SearchUserEntry& user : *searchResults) ids.push_back(user.userId);
    UserInfoManager::Instance().RequestUserInfo(ids);  // loads the profiles for other screens
    std::ranges::reverse(*searchResults);              // into the order in which they are listed
    updateUI();
}

// ---- the lists ----

void FriendsListInviteUI::updateUI() {
    entries.Clear();
    ListSearchResults();
    // Entries are added at the end, so the order of these steps sets the layout: the header moves
    // behind the search results, and the suggestions then follow it.
    SuggestedFriends->SetSiblingIndex(INT_MAX);
    updateSuggestedUI();
}

void FriendsListInviteUI::ListSearchResults() {
    const bool isSearching = currentSearchRequest != 0;
    // Stays hidden until the first search, but is shown for an empty result too, as the optional
    // then holds an empty list.
    SearchResults->SetActive(isSearching || searchResults || !wasConnected);
    PleaseWait->SetActive(isSearching);
    NoConnection->SetActive(!wasConnected);
    NoUsersFound->SetActive(searchResults && searchResults->empty());
    if (!searchResults) return;
    for (const SearchUserEntry& user : *searchResults) {
        FriendEntryUI* entry = AddEntry(user.userId, FriendEntryUI::Mode::Invite);
        // AddEntry has filled the card by id alone; the search result brings its own data, so that
        // is shown instead.
        if (entry) entry->Card().Show(user);
        AddPlayer(entry);
    }
}

void FriendsListInviteUI::updateSuggestedUI() {
    const UserInfoManager& users = UserInfoManager::Instance();
    suggestedUsersUpdated = users.SuggestedUsersAreUpdated();
    std::vector<std::string> ids;
    if (suggestedUsersUpdated) ids = users.SuggestedFriends();
    const auto& friends = TransactionDBManager::Instance().Inventory().friends;
    // Since each redraw filters again, a suggested player disappears from the list once invited,
    // and the header goes with the last one.
    std::erase_if(ids, [&](const std::string& id) { return friends.IsFriendOrInvited(id); });
    SuggestedFriends->SetActive(!ids.empty());
    UserInfoManager::Instance().RequestUserInfo(ids);
    std::ranges::reverse(ids);
    for (const std::string& id : ids) AddPlayer(AddEntry(id, FriendEntryUI::Mode::Invite));
}

void FriendsListInviteUI::AddPlayer(FriendEntryUI* entry) {
    if (entry) entry->AddClicked.Add<&FriendsListInviteUI::onUserInvited>(this);
}

// ---- invitations ----

const FriendsPanelUI::Warning* FriendsListInviteUI::FindObstacle(const std::string& userId) const {
    // The first obstacle that applies decides the warning. The daily limit comes last: with a
    // limit of 10, the tenth invitation still passes because 9 < 10, and the eleventh gets
    // MaxInvites.
    const auto& friends = TransactionDBManager::Instance().Inventory().friends;
    if (friends.IsInvited(userId)) return &AlreadyInvited;
    if (userId == NimbraUserService::Instance().UserId()) return &SelfInvite;
    if (friends.IsFriend(userId)) return &AlreadyFriend;
    if (friends.IsPendingInvite(userId)) return &IncomingInvite;
    if (!FriendsManager::HasRoom()) return &MaxFriends;
    const int invitedToday = friends.inviteCount.GetCount(engine::TheClock().LocalNow());
    return invitedToday < GlobalConfig::Instance().FriendsConfig.MaxInvitesPerDay ? nullptr : &MaxInvites;
}

void FriendsListInviteUI::onUserInvited(FriendEntryUI& entry) {
    const std::string userId = entry.UserId();
    if (const Warning* obstacle = FindObstacle(userId)) return Warn(*obstacle);
    if (!TransactionDBManager::Instance().ApplyTransaction(transaction::InviteFriendTransaction(
            userId, NimbraService::Instance().GetServerTime(), engine::TheClock().LocalNow())))
        return;
    // Resets the results only if this invitation removed the last one. If the search had found
    // nobody and a suggested player is invited, nothing is erased and NoUsersFound stays.
    if (searchResults &&
        std::erase_if(*searchResults, [&](const auto& user) { return user.userId == userId; }) > 0 &&
        searchResults->empty())
        searchResults.reset();  // or the panel would say that nobody was found
    updateUI();
}

}  // namespace velmora::ui
