#pragma once

// While a menu is open the game stands still; closing the last one lets it run on, unless a lesson waits for
// the player. Only behind the upgrade menu the fight may go on.

#include "core/time/TimeManager.h"

namespace velmora {

/// The screen behind which the fight may go on.
class IUpgradeMenu {
public:
    virtual ~IUpgradeMenu() = default;
};

/// Stands on the menu layer.
class MenuPause : public engine::Component, public PausingMenus {
public:
    /// Whether a menu is open that the game waits for.
    static bool IsMenuOpen();

    void OnCreate() override;
    /// For a menu, or for a lesson about a button of the fight.
    bool KeepGameStopped() const override;

private:
    /// One that comes back from below the upgrade menu finds the fight going on.
    void OnScreenChanged();
};

}  // namespace velmora
