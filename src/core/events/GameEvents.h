#pragma once

// The events of the event bus, and the enums that they use.

#include <cstdint>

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

/// The cards of a reward sequence, in the order they play. Aliased as `PremiumRewardScreen::AnimOrder`.
enum class RewardAnimOrder : int32_t {
    Crystals,
    DarkMatter,
    TimeWarp,
    HyperDrive,
    BountyRush,
    ReapirKit,
    Creditsx2Item,
    MGDamagex2Item,
    Ability,
    ShipPart,
    AdvancedToken,
    EliteToken,
    Scrap,
    PermanentCreditsx2,
    PermanentDamagex2,
    PermanentChristmasXP,
    Credits,
    EventToken,
    EventEnergy,
    DailyEnergy,
    EP,
    EPCircle,
    Speedup,
    Done,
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
