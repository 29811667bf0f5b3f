#pragma once

// Sells boosters for crystals on one tab. On the other, the player pays tokens for ship parts, and can
// exchange scrap. Each offer on a tab is a panel of its own; buying boosters closes the shop.

#include "ui/MenuScreen.h"

namespace velmora::ui {

class BoosterShopScreen : public MenuScreen {
public:
    enum class Tab : int32_t { ShipParts, Items };

    void Fields(engine::FieldList& f) {
        MenuScreen::Fields(f);
        f.Required(FIELDS(ItemsTabButton, ShipPartTabButton, ItemsTab, ShipPartTab));
    }
    void OnCreate() override;
    void Show(bool firstTime) override;
    /// Keeps the chosen tab while another screen covers this one.
    SerializableData Serialize() override;
    void Deserialize(SerializableData data) override;

private:
    void ShowItems() { SwitchTab(Tab::Items); }
    void ShowShipParts() { SwitchTab(Tab::ShipParts); }
    void SwitchTab(Tab tab);

    engine::Ref<TutorialAwareButton> ItemsTabButton, ShipPartTabButton;
    engine::Ref<engine::Object> ItemsTab, ShipPartTab;
    Tab currentTab = Tab::ShipParts;
};

}  // namespace velmora::ui
