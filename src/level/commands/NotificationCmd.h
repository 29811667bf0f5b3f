#pragma once

// Shows or hides one of the icons that call for the player's attention.

#include "core/events/GameEvents.h"
#include "script/StateCmd.h"

namespace velmora::statemachine {

class NotificationCmd : public StateCmd<NotificationCmd, StateCmdType::Notification> {
public:
    enum class NotificationCmdAction : int32_t { Show, Hide };

    void Fields(auto& f) { f(FIELDS(Action, Notification)); }
    void OnEnter() override;

    NotificationCmdAction Action{};
    NotificationType Notification{};
};

}  // namespace velmora::statemachine
