#pragma once

// The events of the event bus, and the enums that they use.

#include <cstdint>

#include "core/RewardAnimOrder.h"

namespace velmora {

/// The icons of the NotificationsPanelUI that call for the player's attention.
enum class NotificationType : int32_t {
    SyncNotification,
    AdminMessageNotification,
    FacebookNotification,
    InfoNotification,
    DailyRaffleNotification,
    TutorialNotification,
    FreeCrystalNotification,
    RaffleWheel,
    Mailbox,
    NewVersionDetected,
};

namespace eventbus {

struct BossFightResultEvent {
    bool Won = false;
    int32_t RepairKitCount = 0;  // used in the fight
};

struct BossHealthChangedEvent {
    double Health = 0;  // what the boss has left, from 0 to 1
};

/// The player tapped a notification.
struct NotificationEvent {
    NotificationType Notification{};
};

/// A reward sequence reached this card.
struct RewardStateEvent {
    RewardAnimOrder State{};
};

}  // namespace eventbus
}  // namespace velmora
