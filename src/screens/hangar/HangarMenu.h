#pragma once

// The hangar, a scene of its own: the player chooses a part and a colour for the ship's wings, its cockpit
// and its jet, and sees each choice on the ship at once. What is chosen is booked before it is shown.

#include "combat/ship/HangarShip.h"
#include "screens/hangar/ColorSelectionUI.h"
#include "screens/hangar/ShipPartEntryUI.h"
#include "screens/hangar/ShipPartTypeSelectionUI.h"
#include "ui/PooledList.h"

namespace velmora::ui {

class HangarMenu : public engine::Component {
public:
    void Fields(engine::FieldList& f) {
        f.Required(FIELDS(Ship, TypeSelection, ColorSelection, ShipPartEntry, List, Content,
                          NotUnlockedWarning, AcceptButton));
    }
    void OnStart() override;
    void OnUpdate() override;
    void OnDestroy() override;

private:
    void OnLoaded();
    void onSelectionChanged(ShipPartType type);
    void AddEntry(const ShipPartConfig& part);
    void Mark(const std::string& partId);
    void onShipPartEntryClicked(const ShipPartConfig& part);
    void onColorSelected(const ShipColorStyleConfig& color);
    /// Shows the chosen part and colour of that type on the ship.
    void ShowOnShip(ShipPartType type);

    void onAcceptButton();
    void onBackButton() { Leave(); }
    void Leave();
    static void MarkAllAsSeen();

    engine::Ref<HangarShip> Ship;
    engine::Ref<ShipPartTypeSelectionUI> TypeSelection;
    engine::Ref<ColorSelectionUI> ColorSelection;
    std::shared_ptr<engine::Template> ShipPartEntry;
    engine::Ref<GlidingList> List;
    engine::Ref<engine::Object> Content;
    engine::Ref<Highlight> NotUnlockedWarning;
    engine::Ref<TutorialAwareButton> AcceptButton;

    PooledList<ShipPartEntryUI> currentEntries;
    bool isLeaving = false;
    bool isDark = false;  // the screen has faded to black: the scene can change
};

}  // namespace velmora::ui
