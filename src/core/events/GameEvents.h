#pragma once

// What travels on the event bus.

#include <cstdint>

namespace velmora {

/// `NotificationsPanelUI::NotificationType` is this one: the icons that call for the player's attention.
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

/// `PremiumRewardScreen::AnimOrder` is this one: the cards of a reward sequence, in the order they play.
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
