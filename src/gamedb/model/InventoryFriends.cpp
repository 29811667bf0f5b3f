/*
 * Keeps the friend list, the invites in both directions, and counters and suggestions that hold
 * for one day. Invites share the helpers below and turn into friends through the Accept methods.
 * The counters and the suggestions store the start of their day; on a later day their content
 * counts as stale, but it is replaced only by the next IncCount or Update. Binary records identify
 * fields by position, the JSON by name.
 */
#include "gamedb/model/InventoryFriends.h"

#include <algorithm>

#include "core/DateTimeUtil.h"
#include "gamedb/RecordFields.h"

using engine::DateTime;
namespace DateTimeUtil = velmora::util::DateTimeUtil;

namespace velmora::transaction::db {

namespace {

using PendingInvite = InventoryFriends::PendingInvite;

int32_t DayOf(DateTime time) { return DateTimeUtil::ToUnixtime(DateTimeUtil::GetDayDateTime(time)); }

bool HasUser(const std::vector<PendingInvite>& invites, const std::string& userId) {
    return std::ranges::find(invites, userId, &PendingInvite::id) != invites.end();
}

// A repeated invite keeps its first time and its place in the list.
void AddUser(std::vector<PendingInvite>& invites, const std::string& userId, DateTime time) {
    if (!HasUser(invites, userId)) invites.push_back({userId, DateTimeUtil::ToUnixtime(time)});
}

void RemoveUser(std::vector<PendingInvite>& invites, const std::string& userId) {
    const auto found = std::ranges::find(invites, userId, &PendingInvite::id);
    // Erasing end() would be undefined, so an unknown id is caught here. One erase is enough
    // because AddUser adds no id twice.
    if (found != invites.end()) invites.erase(found);
}

}  // namespace

DateTime InventoryFriends::PendingInvite::Timestamp() const { return DateTimeUtil::FromUnixtime(ts); }

void InventoryFriends::PendingInvite::Fields(BinaryFields& f) {
    f.Version(1);
    f(id, ts);
}

void InventoryFriends::PendingInvite::Fields(JsonFields& f) { f("id", id), f("ts", ts); }

int InventoryFriends::ActionCounter::GetCount(DateTime time) const {
    // A new day only hides the old count: 3 at timestamp 86400 reads as 0 for a day that starts at
    // 172800. A time before the stored day still gets the 3.
    return timestamp >= DayOf(time) ? count : 0;
}

void InventoryFriends::ActionCounter::IncCount(DateTime time) {
    // The reset comes before the increment, so a new day's first action gives 1. The stored day
    // only moves forward; an earlier time adds to the later day's count.
    if (timestamp < DayOf(time)) {
        timestamp = DayOf(time);
        count = 0;
    }
    ++count;
}

void InventoryFriends::ActionCounter::Fields(BinaryFields& f) {
    f.Version(1);
    f(timestamp, count);
}

void InventoryFriends::ActionCounter::Fields(JsonFields& f) { f("timestamp", timestamp), f("count", count); }

int InventoryFriends::FriendsActionCounter::GetCount(const std::string& key, DateTime time) const {
    return timestamp >= DayOf(time) ? lookup.Get(key) : 0;
}

void InventoryFriends::FriendsActionCounter::IncCount(const std::string& key, DateTime time) {
    if (timestamp < DayOf(time)) {
        timestamp = DayOf(time);
        // All keys share one timestamp, so a day's first action drops the counts of the other
        // friends too.
        lookup.Clear();
    }
    ++lookup[key];
}

void InventoryFriends::FriendsActionCounter::Fields(BinaryFields& f) {
    f.Version(1);
    f(timestamp, lookup);
}

namespace {

/// One count in the backend's JSON.
struct FriendsActionEntry {
    std::string id;
    int32_t co = 0;

    void Fields(JsonFields& f) { f("id", id), f("co", co); }
};

}  // namespace

void InventoryFriends::FriendsActionCounter::Fields(JsonFields& f) {
    // The JSON holds the map as a list of entries. Writing sends the list filled here; reading
    // goes on below and rebuilds the map from it.
    std::vector<FriendsActionEntry> entries;
    for (const auto& [key, count] : lookup) entries.push_back({key, count});
    f("timestamp", timestamp), f("entries", entries);
    if (!f.IsReading()) return;
    lookup.Clear();
    for (const FriendsActionEntry& entry : entries) {
        // The map has room for one count per id, so a repeated id is reported as a failure.
        if (lookup.Has(entry.id)) f.Fail();
        lookup[entry.id] = entry.co;
    }
}

bool InventoryFriends::SuggestedFriendsCache::IsUpToDate(DateTime time) const { return ts >= DayOf(time); }

void InventoryFriends::SuggestedFriendsCache::Update(DateTime time, std::vector<std::string> newIds) {
    if (IsUpToDate(time)) return;
    ts = DayOf(time);
    ids = std::move(newIds);
}

void InventoryFriends::SuggestedFriendsCache::Fields(BinaryFields& f) {
    f.Version(1);
    f(ts, ids);
}

void InventoryFriends::SuggestedFriendsCache::Fields(JsonFields& f) { f("ts", ts), f("ids", ids); }

bool InventoryFriends::IsFriend(const std::string& userId) const {
    return std::ranges::find(friends, userId) != friends.end();
}

bool InventoryFriends::IsInvited(const std::string& userId) const { return HasUser(outgoing, userId); }
bool InventoryFriends::IsPendingInvite(const std::string& userId) const { return HasUser(incoming, userId); }

std::vector<std::string> InventoryFriends::GetOutgoingInvites() const {
    std::vector<std::string> ids;
    // AcceptIncomingInvite leaves outgoing alone, so when two players have invited each other, a
    // friend can still be listed there.
    for (const PendingInvite& invite : outgoing)
        if (!IsFriend(invite.id)) ids.push_back(invite.id);
    return ids;
}

std::vector<std::string> InventoryFriends::GetIncomingInvites() const {
    std::vector<std::string> ids;
    for (const PendingInvite& invite : incoming) ids.push_back(invite.id);
    return ids;
}

void InventoryFriends::AddOutgoingInvite(const std::string& userId, DateTime time) {
    AddUser(outgoing, userId, time);
}
void InventoryFriends::RemoveOutgoingInvite(const std::string& userId) { RemoveUser(outgoing, userId); }
void InventoryFriends::AddIncomingInvite(const std::string& userId, DateTime time) {
    AddUser(incoming, userId, time);
}
void InventoryFriends::RemoveIncomingInvite(const std::string& userId) { RemoveUser(incoming, userId); }

void InventoryFriends::AcceptIncomingInvite(const std::string& userId) {
    if (!IsFriend(userId)) friends.push_back(userId);
}

void InventoryFriends::AcceptOutgoingInvite(const std::string& userId) {
    // Without this check, an answer to an invite that was already withdrawn would still make a
    // friend.
    if (!IsInvited(userId)) return;
    RemoveOutgoingInvite(userId);
    if (!IsFriend(userId)) friends.push_back(userId);
}

void InventoryFriends::RemoveFriend(const std::string& userId) { std::erase(friends, userId); }

void InventoryFriends::Fields(BinaryFields& f) {
    // Fields are read only from the version that added them; a version 1 record leaves the
    // counters and the suggestions untouched.
    const int version = f.Version(4);
    f(friends, outgoing, incoming);
    if (version >= 2) f(inviteCount, deleteCount);
    if (version >= 3) f(friendsCounter);
    if (version >= 4) f(suggested);
}

void InventoryFriends::Fields(JsonFields& f) {
    f("friends", friends), f("outgoing", outgoing), f("incoming", incoming);
    f("inviteCount", inviteCount), f("deleteCount", deleteCount);
    f("friendsCounter", friendsCounter), f("suggested", suggested);
}

}  // namespace velmora::transaction::db
