/*
 * Maps each button to the multiplier with the same index and stores the choice in ShipManager.
 * Changes go through SetFactor, which keeps the stored factor and the buttons in step: the chosen
 * button is the disabled one.
 */
#include "screens/upgrades/UpgradeMultiplierSelection.h"

#include "rules/GameProgressManager.h"
#include "screens/upgrades/UpgradeProperties.h"

namespace velmora::ui {

REGISTER_COMPONENT(UpgradeMultiplierSelection);

void UpgradeMultiplierSelection::OnCreate() {
    for (size_t i = 0; i < Buttons.size(); ++i)
        Buttons[i]->Clicked.Add(this, [this, i] { SetFactor(static_cast<MultiplierType>(i)); });
}

void UpgradeMultiplierSelection::OnActivate() {
    constexpr int lastSectorOfBeginners = 5;
    const bool isBeginner = GameProgressManager::Instance().HighestSector() <= lastSectorOfBeginners;
    // From sector 6 on the stored factor is set again, which brings the buttons in line with it.
    SetFactor(isBeginner ? MultiplierType::Factor1 : Factor());
}

void UpgradeMultiplierSelection::SetFactor(MultiplierType factor) {
    ShipManager::Instance().SetUpgradeFactor(factor);
    for (size_t i = 0; i < Buttons.size(); ++i) Buttons[i]->SetInteractable(i != static_cast<size_t>(factor));
}

void UpgradeMultiplierSelection::StepDown() {
    // If not even one level is affordable, a smaller factor wouldn't help, so the choice stays.
    if (!CanUpgradeTimes(1)) return;
    // The order lets the factor fall twice: with credits for 3 levels, 100 becomes 10 and then 1.
    if (Factor() == MultiplierType::Factor100 && !CanUpgradeTimes(100)) SetFactor(MultiplierType::Factor10);
    if (Factor() == MultiplierType::Factor10 && !CanUpgradeTimes(10)) SetFactor(MultiplierType::Factor1);
}

}  // namespace velmora::ui
