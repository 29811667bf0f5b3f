#pragma once

// The hangar's tabs, one for each type of ship part that can be changed. A badge tells of new parts.

#include <array>

#include "core/ShipTypes.h"
#include "ui/TutorialAwareButton.h"

namespace velmora::ui {

class ShipPartTypeSelectionUI : public engine::Component {
public:
    void Fields(engine::FieldList& f) {
        f.Required("CockpitButton", tabs[0].button), f.Required("CockpitNewBadge", tabs[0].badge);
        f.Required("JetButton", tabs[1].button), f.Required("JetNewBadge", tabs[1].badge);
        f.Required("WingButton", tabs[2].button), f.Required("WingNewBadge", tabs[2].badge);
    }
    ShipPartType SelectedType() const { return selectedType; }
    engine::Event<ShipPartType> SelectionChanged;
    /// Does nothing for types without a tab.
    void SetNewBadge(ShipPartType type, bool visible);

    void OnCreate() override;

private:
    struct Tab {
        engine::Ref<TutorialAwareButton> button;
        engine::Ref<engine::Object> badge;
    };
    void Select(ShipPartType type);

    std::array<Tab, 3> tabs;  // by type
    ShipPartType selectedType = ShipPartType::Wing;
};

}  // namespace velmora::ui
