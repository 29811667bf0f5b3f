#include "online/friends/UserInfoManager.h"

#include <algorithm>
#include <utility>

#include "actions/MessageTransactions.h"
#include "engine/Platform.h"
#include "gamedb/TransactionDBManager.h"
#include "online/ShortNames.h"
#include "rules/PlayerPower.h"

namespace velmora {

using engine::Json;
using engine::TimeSpan;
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
    Account().SessionIdReceived.Add<&UserInfoManager::AskForWaiting>(this);
}

// ---- profiles ----

const SearchUserEntry* UserInfoManager::Find(const std::string& id, TimeSpan oldest) const {
    const auto found = userCache.find(id);
    return found == userCache.end() || found->second.Timestamp.Elapsed() > oldest ? nullptr
                                                                                  : &found->second.User;
}

const SearchUserEntry* UserInfoManager::GetUserInfo(const std::string& id) const {
    return Find(id, TimeSpan::FromHours(1));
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
    // Whenever messages arrive, every ten minutes, the profiles of everybody who may be on the screen are
    // requested. So none reaches the age of an hour, at which it expires, while the player looks at it.
    const TimeSpan freshFor = TimeSpan::FromMinutes(40);
    const bool isWaiting = !Account().HasSessionId();
    UserIds now;
    UserIds& unknown = isWaiting ? waiting : now;
    for (const std::string& id : ids)  // ids can repeat: a friend may have sent several gifts
        if (!Find(id, freshFor) && std::ranges::find(unknown, id) == unknown.end()) unknown.push_back(id);
    if (isWaiting) return;
    constexpr size_t atOnce = 5;
    for (size_t from = 0; from < unknown.size(); from += atOnce)
        Query({unknown.begin() + static_cast<std::ptrdiff_t>(from),
               unknown.begin() + static_cast<std::ptrdiff_t>(std::min(from + atOnce, unknown.size()))});
}

void UserInfoManager::AskForWaiting() { RequestUserInfo(std::exchange(waiting, {})); }

void UserInfoManager::Query(const UserIds& ids) {
    const Json query = Json::List(std::vector<Json>(ids.begin(), ids.end()));
    const std::string& session = Account().SessionId();
    networkQueue.Send<SearchUserResponse>(
        kDiscover, {{"action", "query"}, {"sessionId", session}, {"query", query.Write()}}, this,
        [this, ids, session](const auto& reply) {
            if (reply.answer) return OnUsers(*reply.answer);
            if (reply.status == 401) AskAgain(ids, session);
        });
}

void UserInfoManager::AskAgain(const UserIds& ids, const std::string& session) {
    // If the backend rejects the next session, too, this gives up, or it would ask without a pause.
    if (!lostSession.empty() && lostSession != session) return;
    lostSession = session;
    // The other services use another request queue, and may have got a new session already.
    if (Account().SessionId() == session) Account().InvalidateSession();
    RequestUserInfo(ids);
}

void UserInfoManager::OnUsers(const SearchUserResponse& answer) {
    lostSession.clear();
    for (const SearchUserEntry& user : answer.result)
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
    if (SuggestedUsersAreUpdated() || !Account().HasSessionId()) return;
    const TransactionDBManager& database = TransactionDBManager::Instance();
    const float power = PowerOf(database.Statistics().progress, database.ShipData().boosts);
    networkQueue.Send<SuggestUserResponse>(
        kDiscover,
        {{"action", "suggest"}, {"sessionId", Account().SessionId()}, {"power", engine::NumberText(power)}},
        this, [asked = Account().UserId()](const auto& reply) {
            // The player may have switched to another account meanwhile.
            if (!reply.answer || Account().UserId() != asked) return;
            TransactionDBManager::Instance().ApplyTransaction(transaction::CacheSuggestedFriendsTransaction(
                engine::TheClock().LocalNow(), reply.answer->users));
        });
}

}  // namespace velmora
