#pragma once

// Fetches and caches the profiles of other players, five at a time, and keeps them for an hour. A screen that
// shows players first requests all of their profiles, and fills in each one when it has arrived:
//
//     UserInfoManager::Instance().RequestUserInfo(friends);
//     if (const auto* user = UserInfoManager::Instance().GetUserInfo(id)) Show(user->name);

#include <string>
#include <unordered_map>
#include <vector>

#include "engine/Instant.h"
#include "online/friends/SearchUserEntry.h"
#include "online/requests/NetworkQueue.h"
#include "rules/Manager.h"

namespace velmora {

class UserInfoManager : public Manager<UserInfoManager> {
public:
    using SearchUserEntry = velmora::SearchUserEntry;
    using UserIds = std::vector<std::string>;

    struct SearchUserResponse {
        std::vector<SearchUserEntry> result;
        void Fields(JsonFields& f) { f("result", result); }
    };

    UserInfoManager();

    /// Fetches the profiles that aren't cached or expire soon; without a session, as soon as there is one.
    void RequestUserInfo(const UserIds& ids);
    bool AreCached(const UserIds& ids) const;
    /// Null while the profile isn't cached. Don't keep the pointer: the profile may be replaced.
    const SearchUserEntry* GetUserInfo(const std::string& id) const;
    /// The strongest first; players without a cached profile come last.
    void SortByPower(UserIds& ids) const;

    /// Asks for players who could become friends, once a day.
    void RequestSuggestions();
    bool SuggestedUsersAreUpdated() const;
    const UserIds& SuggestedFriends() const;

private:
    struct SuggestUserResponse;
    struct CachedUserEntry {
        SearchUserEntry User;
        engine::Instant Timestamp;
    };
    const SearchUserEntry* Find(const std::string& id, engine::TimeSpan oldest) const;
    void AskForWaiting();
    void Query(const UserIds& ids);
    void AskAgain(const UserIds& ids, const std::string& session);
    void OnUsers(const SearchUserResponse& answer);

    std::unordered_map<std::string, CachedUserEntry> userCache;
    NetworkQueue networkQueue;
    UserIds waiting;          // requested while there was no session
    std::string lostSession;  // rejected by the backend; empty again after the next answer
};

}  // namespace velmora
