#include "screens/upgrades/UpgradeMenuScreen.h"

#include <utility>

#include "combat/visuals/CameraMover.h"
#include "core/pools/PooledObjectManager.h"
#include "core/time/TimeManager.h"
#include "rules/GameContext.h"
#include "rules/TutorialManager.h"
#include "screens/upgrades/UpgradeMultiplierSelection.h"
#include "screens/upgrades/UpgradeProperties.h"
#include "screens/upgrades/UpgradePropertyEntryUI.h"

using engine::Callback;
using velmora::util::SplineEasing;

namespace velmora::ui {

REGISTER_COMPONENT(UpgradeMenuScreen);

void UpgradeMenuScreen::OnCreate() {
    WhenTapped<&UpgradeMenuScreen::Close>(ClickCatcher, this);
    WhenTapped<&UpgradeMenuScreen::Close>(CloseButton, this);
}

void UpgradeMenuScreen::Show(bool) {
    ReleaseRows();
    Multiplicator->StepDown();
    for (const ShipPropertyType type : UpgradeProperties()) AddRow(type);
}

void UpgradeMenuScreen::AddRow(ShipPropertyType type) {
    engine::Object* object = PooledObjectManager::Instance().GetObject(UpgradePropertyEntry);
    if (!object) return;
    object->SetParent(Content.Get());
    object->SetSiblingIndex(static_cast<int>(Content->Children().size()));
    auto* row = object->Get<UpgradePropertyEntryUI>();
    row->SetUpgradeType(type);
    Listen<&UpgradeMenuScreen::OnUpgradeEntryClicked>(row->Clicked);
    rows.emplace_back(row);
}

void UpgradeMenuScreen::ReleaseRows() {
    for (const auto& row : std::exchange(rows, {}))
        if (row) PooledObjectManager::Instance().ReleaseObject(row->Owner());
}

void UpgradeMenuScreen::onObjectReleased(engine::Object& released) {
    Dialog::onObjectReleased(released);
    ReleaseRows();
}

void UpgradeMenuScreen::OnUpgradeEntryClicked(bool isUpgraded) {
    if (isUpgraded) return;
    if (Warning) Warning->Pulse({});
    if (WarningHighlight && TutorialManager::Instance().ExistsTutorialKey("ENABLED_CRYSTAL_UI"))
        WarningHighlight->SetHighlight(true);
}

// ---- the fight behind it ----

void UpgradeMenuScreen::FadeIn(Callback<> callback) {
    if (!FeatureToggles::DontPauseInUpgradeMenu())
        TimeManager::Instance().FadeTimeFactor(0, 0.3f, SplineEasing::CubicOut);
    else if (CameraMover* camera = CameraMover::Instance())
        camera->ZoomIn();
    callback();
}

void UpgradeMenuScreen::FadeOut(Callback<> callback) {
    TimeManager::Instance().FadeTimeFactor(1, 0.3f, SplineEasing::CubicOut);
    if (CameraMover* camera = CameraMover::Instance(); camera && FeatureToggles::DontPauseInUpgradeMenu())
        camera->ZoomOut();
    callback();
}

}  // namespace velmora::ui
