#pragma once

// The parts of the HUD that the level controls. Implemented in src/screens, which the level must not include.
// Each Current is null in scenes without a HUD.

#include "core/HudPositionType.h"
#include "core/events/GameEvents.h"
#include "engine/Callback.h"
#include "engine/Template.h"

namespace velmora {

/// The sector's progress bar, with the buttons that call the boss and escape from it.
class SectorProgressDisplay {
public:
    virtual ~SectorProgressDisplay() = default;
    static inline engine::Ref<SectorProgressDisplay> Current;

    engine::Event<> BossButtonClicked, EscapeButtonClicked;

    virtual void ShowProgressBar() = 0;
    /// For the fight against an event's boss, which has no enemies to count.
    virtual void HideProgressBar() = 0;
    virtual void ClearBossButtons() = 0;
    virtual void ActivateFightBossButton() = 0;
    virtual void ActivateExitBossButton() = 0;
};

/// The bar with the buttons that open the menus.
class MenuHints {
public:
    virtual ~MenuHints() = default;
    static inline engine::Ref<MenuHints> Current;

    /// After the ship's death: highlights the upgrade menu if the player can afford an upgrade.
    virtual void TriggerUpgradeNowHighlight() = 0;
    virtual void SetAutoUpgradeBadge(bool on) = 0;
};

class EventMenus {
public:
    virtual ~EventMenus() = default;
    static inline engine::Ref<EventMenus> Current;

    /// Opens the map of an event's bosses, on top of the list of all events.
    virtual void OpenBossMap(const std::string& eventId) = 0;
};

/// Icons that fly from the fight to the HUD element that counts them.
class FlyingIcons {
public:
    virtual ~FlyingIcons() = default;
    static inline engine::Ref<FlyingIcons> Current;

    /// place: in world coordinates.
    virtual void SpawnParticles(const std::shared_ptr<engine::Template>& icon, const engine::vec3& place,
                                int count, HudPositionType target) = 0;
};

/// The icons that call for the player's attention: a message, a free gift. One of each kind.
class NotificationIcons {
public:
    virtual ~NotificationIcons() = default;
    static inline engine::Ref<NotificationIcons> Current;

    virtual void AddNotification(NotificationType type, bool animated) = 0;
    virtual void RemoveNotification(NotificationType type) = 0;
};

}  // namespace velmora
