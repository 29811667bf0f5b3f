#pragma once

// The buttons at the upper edge: shops, research, elite bosses, the game menu. Each is unlocked by the
// player's progress; until then a tap tells what is needed.

#include "screens/hud/MainMenu.h"
#include "screens/hud/TopHudButton.h"
#include "ui/ShopOpener.h"

namespace velmora::ui {

class TopHud : public engine::Component {
public:
    void Fields(engine::FieldList& f) {
        f.Required(FIELDS(SettingsButton, EliteBossButton, ResearchButton, MineralShopButton, ShopButton,
                          BoosterShopButton, EliteBossWarning, ResearchWarning, MineralShopWarning,
                          DDriveWarning, BoosterWarning, MainMenu));
    }
    void OnActivate() override;
    void OnStart() override;
    void OnUpdate() override;

private:
    using Warning = ScreenReference<SimpleScreenConfig>;

    void UpdateSettingsBadge();
    void OnSectorChanged();
    void OnInventoryChanged();
    void UpdateResearchButton();

    void OnSettings();
    void OnEliteBoss();
    void OnResearch();
    void OnMineralShop();
    void OnDarkMatterShop();
    void OnBoosterShop();
    static void OpenShop(const TopHudButton& button, ShopType type, const char* context,
                         const Warning& locked);
    static void Warn(const Warning& locked);

    engine::Ref<TopHudButton> SettingsButton, EliteBossButton, ResearchButton, MineralShopButton;
    engine::Ref<TopHudButton> ShopButton;  // for dark matter
    engine::Ref<TopHudButton> BoosterShopButton;
    Warning EliteBossWarning, ResearchWarning, MineralShopWarning, DDriveWarning, BoosterWarning;
    engine::Ref<ui::MainMenu> MainMenu;
};

}  // namespace velmora::ui
