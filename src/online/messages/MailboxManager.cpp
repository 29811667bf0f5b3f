/*
 * Keeps a list of mailbox entries, rebuilt from the message queue each time the queue reports a
 * complete fetch. Gifts and friend requests are parsed from their JSON, requests are cleaned of
 * withdrawn and repeated ones, and all are sorted by time. Messages the player handles later stay
 * in the list until the next rebuild; Messages() filters them out when it is asked. The time of
 * the last entry, compared with the mark set by MarkMessagesSeen, decides whether there is
 * something new.
 */
#include "online/messages/MailboxManager.h"

#include <algorithm>
#include <set>
#include <utility>

#include "engine/Log.h"
#include "gamedb/TransactionDBManager.h"
#include "gamedb/model/Inventory.h"
#include "gamedb/model/MQMessages.h"
#include "online/friends/UserInfoManager.h"

namespace velmora {

using transaction::TransactionDBManager;

namespace {

// Null when the data isn't JSON or doesn't fit the record; callers must check. Id and time are
// taken from the message around the data.
template <class Record>
std::shared_ptr<Record> ReadMessage(const NimbraMQService::MessageQueueMessage& message) {
    const auto json = engine::Json::Parse(message.data);
    auto record = std::make_shared<Record>();
    if (!json || !JsonFields::Read(*json, *record)) return nullptr;
    record->SetMsgId(message);
    return record;
}

}  // namespace

void MailboxManager::Initialize() {
    // A repeated call doesn't subscribe again but still rebuilds the list. The first rebuild picks
    // up messages that were fetched before the subscription.
    if (!std::exchange(initialized, true))
        NimbraMQService::Instance().QueueUpdated.Add<&MailboxManager::onMQUpdated>(this);
    onMQUpdated();
}

void MailboxManager::onMQUpdated() {
    const NimbraMQService& queue = NimbraMQService::Instance();
    mailboxEntries.clear();
    for (const auto& message : queue.GetMessages(MQCategory::Mailbox))
        if (message.cmd == static_cast<int>(MailboxCommand::FriendsTokenGift))
            if (const auto gift = ReadMessage<FriendsTokenGift>(message)) mailboxEntries.push_back(gift);

    // An abort comes after the invitation it takes back, so requests can be filtered only when the
    // whole loop is done. If a player invites at second 100 and aborts at 200, the request is
    // collected first and left out by the copy below.
    std::set<std::string> withdrawn, asked;
    const auto& friends = TransactionDBManager::Instance().Inventory().friends;
    Entries requests;
    for (const auto& message : queue.GetMessages(MQCategory::Friends_Mgmt)) {
        const auto request = ReadMessage<FriendRequest>(message);
        if (message.cmd == static_cast<int>(FriendsCommand::InviteAborted)) {
            engine::LogInfo("Abort: " + message.data);
            if (!request) continue;
            engine::LogInfo("Aborted: " + request->UserId());
            withdrawn.insert(request->UserId());
        } else if (message.cmd == static_cast<int>(FriendsCommand::Invited) && request &&
                   !friends.IsFriend(request->UserId()) && asked.insert(request->UserId()).second) {
            // GetMessages delivers the oldest first, so of several requests by one player the
            // oldest is kept.
            requests.push_back(request);
        }
    }
    std::ranges::copy_if(requests, std::back_inserter(mailboxEntries),
                         [&](const auto& request) { return !withdrawn.contains(request->UserId()); });
    // Stable, so entries of the same second keep their order, gifts before requests.
    // getLastMessageTimestamp relies on the newest being last.
    std::ranges::stable_sort(mailboxEntries, {}, [](const auto& entry) { return entry->Timestamp(); });
    PrefetchMailboxUserData();
    NewMessagesReceived();
}

MailboxManager::Entries MailboxManager::Messages() const {
    Entries waiting = mailboxEntries;
    const auto& handled = TransactionDBManager::Instance().MQMessages();
    // Entries are shared pointers, so what the caller holds survives a rebuild.
    std::erase_if(waiting, [&](const auto& entry) { return handled.Contains(entry->MessageId()); });
    return waiting;
}

int32_t MailboxManager::getLastMessageTimestamp() const {
    // The 0 of an empty mailbox is never above the seen mark, so it doesn't count as new.
    return mailboxEntries.empty() ? 0 : NimbraMQService::SecondsOf(mailboxEntries.back()->MessageId());
}

void MailboxManager::MarkMessagesSeen() {
    // Set before the event, so that listeners who ask HasNewMessages get false.
    highestSeenMessageId = getLastMessageTimestamp();
    NewMessagesReceived();
}

std::vector<std::string> MailboxManager::Senders() const {
    std::vector<std::string> ids;
    for (const auto& entry : mailboxEntries) ids.push_back(entry->UserId());
    return ids;
}

void MailboxManager::PrefetchMailboxUserData() const {
    UserInfoManager::Instance().RequestUserInfo(Senders());
}

bool MailboxManager::DataLoaded() const {
    // An empty list could also mean that nothing was fetched yet, hence the first condition.
    return NimbraMQService::Instance().HasMessagesReceived() &&
           UserInfoManager::Instance().AreCached(Senders());
}

}  // namespace velmora
