#pragma once

// All abilities of the ship, and what its slots hold. A tap on an ability asks for the slot it shall have.

#include <vector>

#include "engine/Template.h"
#include "screens/abilities/AbilitySlotUI.h"
#include "screens/abilities/SelectSlotScreen.h"
#include "ui/MenuScreen.h"
#include "ui/OpenScreen.h"
#include "ui/PooledList.h"

namespace velmora::ui {

class AbilityInfoUI;

class AbilityMenuScreen : public MenuScreen {
public:
    void Fields(engine::FieldList& f) {
        MenuScreen::Fields(f);
        f.Required(FIELDS(ScrollContent, AbilityEntry, SelectSlotScreen, Selection));
    }
    void Show(bool firstTime) override;
    void onObjectReleased(engine::Object& released) override;

private:
    void OnEntryClicked(const PlayerShipAbilityConfig& ability);
    void Assign(const PlayerShipAbilityConfig& ability, int chosen);
    void ShowSlots();

    engine::Ref<engine::Object> ScrollContent;
    std::shared_ptr<engine::Template> AbilityEntry;
    ScreenReference<SelectSlotConfig> SelectSlotScreen;
    std::vector<engine::Ref<AbilitySelectionUI>> Selection;

    PooledList<AbilityInfoUI> items;
};

}  // namespace velmora::ui
