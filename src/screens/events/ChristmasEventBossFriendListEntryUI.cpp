/*
 * Shows one friend's card together with whether the ship is still free today. The friends counter,
 * keyed by the borrowed ship, is the only source for this: OnUpdate reads it for the frame and
 * countdown, and OnTap reads it again before passing on the id.
 */
#include "screens/events/ChristmasEventBossFriendListEntryUI.h"

#include "core/DateTimeUtil.h"
#include "core/Phase.h"
#include "engine/Platform.h"
#include "gamedb/TransactionDBManager.h"
#include "gamedb/model/Inventory.h"
#include "online/friends/UserInfoManager.h"
#include "ui/TimerUI.h"

namespace velmora::ui {

REGISTER_COMPONENT(ChristmasEventBossFriendListEntryUI, Phase::Interface);

void ChristmasEventBossFriendListEntryUI::SetUserId(const std::string& id) {
    Get<PlayerCardUI>()->Show(id);
    // Refreshes at once, so the entry doesn't keep the frame of the friend it showed before.
    OnUpdate();
}

bool ChristmasEventBossFriendListEntryUI::IsBlocked() const {
    const auto& friends = transaction::TransactionDBManager::Instance().Inventory().friends;
    return friends.friendsCounter.GetCount(transaction::db::BorrowedShipKey(UserId()),
                                           engine::TheClock().LocalNow()) > 0;
}

void ChristmasEventBossFriendListEntryUI::OnUpdate() {
    const bool isBlocked = IsBlocked();
    Frame->SetSprite(isBlocked ? BlockedFrame : AvailableFrame);
    Rest->Owner().SetActive(isBlocked);
    if (!isBlocked) return;
    const auto& friends = transaction::TransactionDBManager::Instance().Inventory().friends;
    const engine::DateTime today = util::DateTimeUtil::FromUnixtime(friends.friendsCounter.Timestamp());
    Rest->SetText(TimerUI::Countdown(util::DateTimeUtil::TimeToNextDay(today)));
}

void ChristmasEventBossFriendListEntryUI::OnTap() {
    // A friend whose profile isn't there can't be chosen either.
    if (!IsBlocked() && UserInfoManager::Instance().GetUserInfo(UserId())) Clicked(UserId());
}

}  // namespace velmora::ui
