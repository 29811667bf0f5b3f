#pragma once

// x1, x10, x100, Max: how many levels one tap buys. The choice outlives the menu, and the hint on the menu's
// button follows it, too. The ship's rules keep it.

#include <vector>

#include "rules/ShipManager.h"
#include "ui/TutorialAwareButton.h"

namespace velmora::ui {

class UpgradeMultiplierSelection : public engine::Component {
public:
    using MultiplierType = UpgradeMultiplierType;

    void Fields(engine::FieldList& f) { f.Required("Buttons", Buttons); }

    static MultiplierType Factor() { return ShipManager::Instance().UpgradeFactor(); }
    void SetFactor(MultiplierType factor);
    /// Chooses fewer levels while nothing can be raised by so many, but something by one.
    void StepDown();

    void OnCreate() override;
    /// Beginners always start with single levels.
    void OnActivate() override;

private:
    std::vector<engine::Ref<TutorialAwareButton>> Buttons;  // in the order of MultiplierType
};

}  // namespace velmora::ui
