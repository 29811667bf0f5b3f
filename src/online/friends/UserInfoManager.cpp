#include "online/friends/UserInfoManager.h"

#include <algorithm>
#include <span>
#include <utility>

#include "actions/MessageTransactions.h"
#include "engine/Platform.h"
#include "gamedb/TransactionDBManager.h"
#include "online/account/NimbraUserService.h"
#include "online/line/NimbraService.h"
#include "rules/PlayerPower.h"

namespace velmora {

using engine::Callback;
using engine::Json;
using transaction::TransactionDBManager;

struct UserInfoManager::SuggestUserResponse {
    UserIds users;
    void Fields(JsonFields& f) { f.Required("users", users); }
};

namespace {

constexpr const char* kDiscover = "/v2/discover";

const auto& Suggested() { return TransactionDBManager::Instance().Inventory().friends.suggested; }

}  // namespace

UserInfoManager::UserInfoManager() : networkQueue(NimbraService::NimbraURL) {
    NetworkQueueManager::Instance().AddQueue(networkQueue);
    NimbraUserService::Instance().SessionIdReceived.Add<&UserInfoManager::OnSession>(this);
}

// ---- profiles ----

const SearchUserEntry* UserInfoManager::GetUserInfo(const std::string& id) const {
    const auto found = userCache.find(id);
    return found == userCache.end() || found->second.Expired() ? nullptr : &found->second.User;
}

bool UserInfoManager::AreCached(const UserIds& ids) const {
    return std::ranges::all_of(ids, [&](const std::string& id) { return GetUserInfo(id) != nullptr; });
}

void UserInfoManager::SortByPower(UserIds& ids) const {
    std::ranges::stable_sort(ids, std::greater(), [&](const std::string& id) {
        const SearchUserEntry* user = GetUserInfo(id);
        return user ? user->power : 0;
    });
}

void UserInfoManager::RequestUserInfo(const UserIds& ids) {
    const bool isWaiting = !NimbraUserService::Instance().HasSessionId();
    UserIds now;
    UserIds& unknown = isWaiting ? waitForSession : now;
    for (const std::string& id : ids)  // a friend may have sent a gift each day
        if (!GetUserInfo(id) && std::ranges::find(unknown, id) == unknown.end()) unknown.push_back(id);
    if (isWaiting) return;
    constexpr size_t atOnce = 5;
    for (size_t from = 0; from < unknown.size(); from += atOnce)
        Query({unknown.begin() + static_cast<std::ptrdiff_t>(from),
               unknown.begin() + static_cast<std::ptrdiff_t>(std::min(from + atOnce, unknown.size()))});
}

void UserInfoManager::OnSession() { RequestUserInfo(std::exchange(waitForSession, {})); }

void UserInfoManager::Query(const UserIds& ids) {
    const Json query = Json::List(std::vector<Json>(ids.begin(), ids.end()));
    using Answer = const Reply<SearchUserResponse>&;
    networkQueue.Send(Request<SearchUserResponse>{
        kDiscover,
        {{"action", "query"},
         {"sessionId", NimbraUserService::Instance().SessionId()},
         {"query", query.Write()}},
        Callback<Answer>::Do(this,
                             [this, ids, session = NimbraUserService::Instance().SessionId()](Answer reply) {
                                 reply.status == 401 ? AskAgain(ids, session) : OnUsers(reply);
                             })});
}

/// The session is lost. This line is not the others': one of them may have got a new one already.
void UserInfoManager::AskAgain(const UserIds& ids, const std::string& session) {
    // A backend that refuses the new one, too, would do so for ever.
    if (!lostSession.empty() && lostSession != session) return;
    lostSession = session;
    NimbraUserService& account = NimbraUserService::Instance();
    if (account.SessionId() == session) account.InvalidateSession();
    RequestUserInfo(ids);
}

void UserInfoManager::OnUsers(const Reply<SearchUserResponse>& reply) {
    if (!reply.answer) return;
    lostSession.clear();
    for (const SearchUserEntry& user : reply.answer->result)
        if (!user.userId.empty()) userCache[user.userId] = {user, engine::Instant::Now()};
}

// ---- suggestions ----

bool UserInfoManager::SuggestedUsersAreUpdated() const {
    return Suggested().IsUpToDate(engine::TheClock().LocalNow());
}

const UserInfoManager::UserIds& UserInfoManager::SuggestedFriends() const {
    return Suggested().SuggestedFriends();
}

void UserInfoManager::RequestSuggestions() {
    const NimbraUserService& account = NimbraUserService::Instance();
    if (SuggestedUsersAreUpdated() || !account.HasSessionId()) return;
    const TransactionDBManager& database = TransactionDBManager::Instance();
    const float power = PowerOf(database.Statistics().progress, database.ShipData().boosts);
    using Answer = const Reply<SuggestUserResponse>&;
    networkQueue.Send(Request<SuggestUserResponse>{
        kDiscover,
        {{"action", "suggest"}, {"sessionId", account.SessionId()}, {"power", engine::NumberText(power)}},
        Callback<Answer>::Do(this, [asked = account.UserId()](Answer reply) {
            // Meanwhile another account may play here.
            if (!reply.answer || NimbraUserService::Instance().UserId() != asked) return;
            TransactionDBManager::Instance().ApplyTransaction(transaction::CacheSuggestedFriendsTransaction(
                engine::TheClock().LocalNow(), reply.answer->users));
        })});
}

}  // namespace velmora
