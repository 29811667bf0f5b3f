#pragma once

// What the level asks of the instruments around the fight. They lie above this room; a level without them
// goes on all the same.

#include "core/HudPositionType.h"
#include "core/events/GameEvents.h"
#include "engine/Callback.h"
#include "engine/Template.h"

namespace velmora {

/// The sector's progress, with the buttons that call the boss and flee from him.
class SectorProgressDisplay {
public:
    virtual ~SectorProgressDisplay() = default;
    static inline engine::Ref<SectorProgressDisplay> Current;

    engine::Event<> BossButtonClicked, EscapeButtonClicked;

    virtual void ShowProgressBar() = 0;
    /// Where there are no enemies to be counted.
    virtual void HideProgressBar() = 0;
    virtual void ClearBossButtons() = 0;
    virtual void ActivateFightBossButton() = 0;
    virtual void ActivateExitBossButton() = 0;
};

/// The bar with the menus.
class MenuHints {
public:
    virtual ~MenuHints() = default;
    static inline engine::Ref<MenuHints> Current;

    /// After a death: points at the upgrades, if one can be paid.
    virtual void TriggerUpgradeNowHighlight() = 0;
    virtual void SetAutoUpgradeBadge(bool on) = 0;
};

/// The menus of timed events.
class EventMenus {
public:
    virtual ~EventMenus() = default;
    static inline engine::Ref<EventMenus> Current;

    /// The map of an event's bosses, above the list of all events.
    virtual void OpenBossMap(const std::string& eventId) = 0;
};

/// Icons that fly from the fight to the instrument that counts them.
class FlyingIcons {
public:
    virtual ~FlyingIcons() = default;
    static inline engine::Ref<FlyingIcons> Current;

    /// From a place in the world.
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
