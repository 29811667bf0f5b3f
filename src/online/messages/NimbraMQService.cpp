/*
 * Fetches the message queue page by page and offers it to others sorted and without handled
 * messages. Pages gather in retrievingMessages and replace cachedMessages only after the last one,
 * so readers never see half a fetch. checkMessages serves both as the regular poll and as the step
 * to the next page; nextMessageId tells which of the two it is. After the last page, outdated ids
 * are removed from the database and QueueUpdated is raised.
 */
#include "online/messages/NimbraMQService.h"

#include <algorithm>
#include <tuple>
#include <utility>

#include "actions/MessageTransactions.h"
#include "core/DateTimeUtil.h"
#include "gamedb/TransactionDBManager.h"
#include "gamedb/model/MQMessages.h"
#include "online/ShortNames.h"

namespace velmora {

using engine::Callback;
using engine::TimeSpan;
using transaction::TransactionDBManager;

struct NimbraMQService::MessageQueueGetResponse {
    std::vector<MessageQueueMessage> messages;
    std::string nextMsgId;
    int32_t expired = 0;  // Unix seconds; the backend has forgotten all older messages

    void Fields(JsonFields& f) { f("messages", messages), f("nextMsgId", nextMsgId), f("expired", expired); }
};

// "1700000000_12" gives 1700000000. An id without an underscore, or with something else than a
// number before it, gives 0.
int32_t NimbraMQService::SecondsOf(const std::string& msgId) {
    const size_t end = msgId.find('_');
    return end == std::string::npos ? 0 : transaction::db::ParseInt(msgId.substr(0, end)).value_or(0);
}

engine::DateTime NimbraMQService::MessageQueueMessage::Timestamp() const {
    return util::DateTimeUtil::FromUnixtime(SecondsOf(msgId));
}

void NimbraMQService::Initialize() {
    if (std::exchange(initialized, true)) return;
    checkMessages();
    Backend().AddIntervall10Callback(Callback<>::Of<&NimbraMQService::checkMessages>(this));
}

void NimbraMQService::ResetCachedData() {
    // Cancelled first, so that no page of the old fetch arrives in the emptied maps. Clearing
    // hasMessagesReceived lifts the pause between reads, so the next poll asks again.
    Backend().CancelRequest(request);
    nextMessageId.clear();
    cachedMessages.clear();
    retrievingMessages.clear();
    hasMessagesReceived = false;
}

std::vector<NimbraMQService::MessageQueueMessage> NimbraMQService::GetMessages(MQCategory category) const {
    std::vector<MessageQueueMessage> waiting;
    const auto found = cachedMessages.find(category);
    if (found == cachedMessages.end()) return waiting;
    const auto& handled = TransactionDBManager::Instance().MQMessages();
    // Checked at each call, so a message disappears as soon as its id is booked, without a new
    // fetch.
    for (const auto& [id, message] : found->second)
        if (!handled.Contains(id)) waiting.push_back(message);
    // Within one second their numbers tell the order: "..._9" came before "..._10".
    std::ranges::sort(waiting, {}, [](const MessageQueueMessage& message) {
        // Comparing the length before the text puts the numbers in order: "1700000000_9" has 12
        // characters and "1700000000_10" has 13, while by text alone the second would come first.
        return std::tuple(message.Timestamp(), message.msgId.size(), message.msgId);
    });
    return waiting;
}

void NimbraMQService::checkMessages() {
    const TimeSpan pauseBetweenReads = TimeSpan::FromSeconds(600), longestWait = TimeSpan::FromSeconds(120);
    const engine::Instant now = engine::Instant::Now();
    if (!Account().HasSessionId() || Backend().IsExclusiveMode()) return;
    // The pause holds only after a complete fetch. With a page missing, or before the first
    // success, each poll goes on. After a fetch at second 0, a poll at 590 returns and one at 600
    // asks again.
    if (nextMessageId.empty() && hasMessagesReceived && now - messagesReceivedTimestamp < pauseBetweenReads)
        return;
    // A request may take up to 120 seconds; after that it is given up, and the same page is asked
    // for again.
    if (Backend().IsPending(request)) {
        if (now - lastRequest <= longestWait) return;
        Backend().CancelRequest(request);
    }
    lastRequest = now;
    engine::WebForm form{{"action", "get"}, {"sessionId", Account().SessionId()}};
    // Only a fetch from the first page starts with an empty collection; later pages are added to
    // those already there.
    if (nextMessageId.empty())
        retrievingMessages.clear();
    else
        form.emplace_back("nextMsgId", nextMessageId);
    request = Backend().Send("/v2/messagequeue", std::move(form), this, &NimbraMQService::onMessagesReceived);
}

void NimbraMQService::onMessagesReceived(const Reply<MessageQueueGetResponse>& reply) {
    if (!reply.answer) return;  // the next poll goes on from here
    // Stored by id, so a message that comes on two pages counts once.
    for (const MessageQueueMessage& message : reply.answer->messages)
        retrievingMessages[message.category][message.msgId] = message;
    nextMessageId = reply.answer->nextMsgId;
    // The next page doesn't wait out the pause between reads, because nextMessageId isn't empty.
    if (!nextMessageId.empty()) return checkMessages();

    // Messages that the backend no longer lists disappear with this exchange.
    cachedMessages = std::exchange(retrievingMessages, {});
    hasMessagesReceived = true;
    messagesReceivedTimestamp = engine::Instant::Now();
    TransactionDBManager& database = TransactionDBManager::Instance();
    const int32_t expired = reply.answer->expired;
    // Handled ids are kept to recognize messages that come again. Those from before this time
    // can't, so they may go; the check avoids booking a record that removes nothing.
    if (database.MQMessages().HasBefore(expired))
        database.ApplyTransaction(transaction::RemoveExpiredMQMessagesTransaction(expired));
    // Last, because listeners such as MailboxManager read the new messages at once.
    QueueUpdated();
}

}  // namespace velmora
