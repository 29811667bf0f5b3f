#pragma once

// While a menu is open the game stands still; closing the last one lets it run on. Only behind the upgrade
// menu the fight may go on.

#include "core/time/TimeManager.h"

namespace velmora {

/// The screen behind which the fight may go on.
class IUpgradeMenu {
public:
    virtual ~IUpgradeMenu() = default;
};

/// A component of the menu layer.
class MenuPause : public engine::Component, public PausingMenus {
public:
    /// Whether a menu is open that pauses the game.
    static bool IsMenuOpen();

    void OnCreate() override;
    bool KeepGameStopped() const override { return IsMenuOpen(); }

private:
    /// Pauses the game again when a menu comes back from below the upgrade menu, behind which the fight went
    /// on.
    void OnScreenChanged();
};

}  // namespace velmora
