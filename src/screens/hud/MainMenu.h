#pragma once

// The bar at the lower edge with the buttons for the ship's upgrades and its abilities. It shows when an
// upgrade is affordable or an ability is new. Other code opens the larger menus through this class, too.

#include "core/scene/OnlyOne.h"
#include "level/LevelHud.h"
#include "ui/Highlight.h"
#include "ui/OpenScreen.h"
#include "ui/TutorialAwareButton.h"

namespace velmora::ui {

class MainMenu : public OnlyOne<MainMenu, engine::Component, MenuHints> {
public:
    void Fields(engine::FieldList& f) {
        f.Required(FIELDS(UpgradeButton, AbilityMenuButton, UpgradeNowHighlight, NewAbilityBadge));
        f(FIELDS(ExtendedHighlight, AutoUpgradeBadge, GameMenu, UpgradeMenu, UpgradeMenuWOHull, AbilityMenu,
                 ResearchScreen, EliteBossScreen));
    }

    // Each takes the place of an open menu, and calls back when it has closed.
    void ShowGameMenu(engine::Callback<> callback);
    void ShowResearchMenu(engine::Callback<> callback);
    void ShowEliteBossMenu(engine::Callback<> callback);
    bool HasGameMenu() const { return GameMenu.IsAssigned(); }
    bool HasResearchMenu() const { return ResearchScreen.IsAssigned(); }
    bool HasEliteBossMenu() const { return EliteBossScreen.IsAssigned(); }
    /// Closes all open menus, and lets the game time run on.
    void CloseMenu();

    void SetAutoUpgradeBadge(bool on) override;
    void TriggerUpgradeNowHighlight() override;

    void OnCreate() override {
        if (!Instance()) TakeOver();
    }
    void OnActivate() override;
    void OnStart() override;
    void OnUpdate() override;

private:
    void Show(const ScreenReference<SimpleScreenConfig>& menu, engine::Callback<> callback);
    void OnUpgrade();
    void OnAbilities();
    void OnCreditsIncreased() { upgradeHintsAreOld = true; }
    void OnBossStateChanged();
    void UpdateUpgradeHints();
    void UpdateNewAbilityBadge();

    engine::Ref<TutorialAwareButton> UpgradeButton, AbilityMenuButton;
    engine::Ref<engine::Object> UpgradeNowHighlight;
    engine::Ref<Highlight> ExtendedHighlight;  // ten levels at once are affordable
    engine::Ref<engine::Object> AutoUpgradeBadge, NewAbilityBadge;
    ScreenReference<SimpleScreenConfig> GameMenu, UpgradeMenu, UpgradeMenuWOHull, AbilityMenu, ResearchScreen,
        EliteBossScreen;

    // Every kill brings credits, so the prices are checked only once a frame.
    bool upgradeHintsAreOld = true;
};

}  // namespace velmora::ui
