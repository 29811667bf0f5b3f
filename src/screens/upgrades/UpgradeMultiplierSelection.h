#pragma once

// x1, x10, x100, Max: how many levels one tap buys. ShipManager keeps the choice after the menu has closed,
// and the hint on the menu's button depends on it, too.

#include <vector>

#include "rules/ShipManager.h"
#include "ui/TutorialAwareButton.h"

namespace velmora::ui {

class UpgradeMultiplierSelection : public engine::Component {
public:
    using MultiplierType = UpgradeMultiplierType;

    void Fields(engine::FieldList& f) { f.Required(FIELDS(Buttons)); }

    static MultiplierType Factor() { return ShipManager::Instance().UpgradeFactor(); }
    void SetFactor(MultiplierType factor);
    /// Chooses fewer levels when no property can be raised by that many, but one can be raised by a single
    /// level.
    void StepDown();

    void OnCreate() override;
    /// Beginners always start with single levels.
    void OnActivate() override;

private:
    std::vector<engine::Ref<TutorialAwareButton>> Buttons;  // in the order of MultiplierType
};

}  // namespace velmora::ui
