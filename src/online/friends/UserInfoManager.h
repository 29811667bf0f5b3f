#pragma once

// Knows other players. Their profiles come from the backend, five at a time, and are kept for an hour.
// Whoever shows players asks for all of them first, and fills in each as it arrives:
//
//     UserInfoManager::Instance().RequestUserInfo(friends);
//     if (const auto* user = UserInfoManager::Instance().GetUserInfo(id)) Show(user->name);

#include <string>
#include <unordered_map>
#include <vector>

#include "engine/Instant.h"
#include "online/friends/SearchUserEntry.h"
#include "online/line/NetworkQueue.h"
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

    /// Fetches those that aren't known, or won't be for long; without a session, as soon as there is one.
    void RequestUserInfo(const UserIds& ids);
    bool AreCached(const UserIds& ids) const;
    /// None while it isn't known. Read it at once.
    const SearchUserEntry* GetUserInfo(const std::string& id) const;
    /// The strongest first; who isn't known comes last.
    void SortByPower(UserIds& ids) const;

    /// Players who could become friends, once a day.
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
    UserIds waiting;          // for a session
    std::string lostSession;  // until the next one has brought an answer
};

}  // namespace velmora
