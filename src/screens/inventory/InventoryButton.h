/*
 * Connects a tap on the object's button with the inventory screen.
 */
#pragma once

#include "ui/OpenScreen.h"
#include "ui/TutorialAwareButton.h"

namespace velmora::ui {

/// Opens the inventory from the fight.
class InventoryButton : public engine::Component {
public:
    using Needs = TutorialAwareButton;

    void Fields(engine::FieldList& f) { f.Required(FIELDS(InventoryScreen)); }
    // The result of Get is used unchecked, so the object must carry the button named in Needs.
    void OnActivate() override { Listen<&InventoryButton::OnClicked>(Get<TutorialAwareButton>()->Clicked); }

private:
    void OnClicked() { OpenScreen(InventoryScreen); }

    ScreenReference<SimpleScreenConfig> InventoryScreen;
};

}  // namespace velmora::ui
