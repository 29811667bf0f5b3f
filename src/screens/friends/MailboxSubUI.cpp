/*
 * Ties a row to one message: SetData has to come first, because OnUpdate and IsHandled dereference
 * data.
 */
#include "screens/friends/MailboxSubUI.h"

#include "gamedb/TransactionDBManager.h"
#include "gamedb/model/MQMessages.h"
#include "online/requests/NimbraService.h"
#include "ui/TimerUI.h"

namespace velmora::ui {

void MailboxSubUI::SetData(std::shared_ptr<const MailboxManager::MailboxObj> message) {
    data = std::move(message);
    Get<PlayerCardUI>()->Show(data->UserId());
}

bool MailboxSubUI::IsHandled() const {
    return transaction::TransactionDBManager::Instance().MQMessages().Contains(data->MessageId());
}

void MailboxSubUI::OnUpdate() {
    // A message stamped three days ago shows four days left; using the server's time keeps the
    // device's clock out of it.
    const engine::DateTime end = data->Timestamp() + engine::TimeSpan::FromDays(7);
    Timer->SetText(TimerUI::Countdown(end - NimbraService::Instance().ServerUtcNow()));
}

}  // namespace velmora::ui
