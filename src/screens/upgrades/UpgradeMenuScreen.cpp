/*
 * Builds the rows anew at each opening and controls the fight behind the menu while it fades in
 * and out. Show lowers the multiplier before it adds rows, so they are created with the final
 * factor in place. A row's click arrives here with the information whether it could be paid, and
 * only an unpaid one has an effect: the warnings.
 */
#include "screens/upgrades/UpgradeMenuScreen.h"

#include "combat/visuals/CameraMover.h"
#include "core/time/TimeManager.h"
#include "rules/GameContext.h"
#include "rules/TutorialManager.h"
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
    rows.Clear();
    Multiplicator->StepDown();
    for (const ShipPropertyType type : UpgradeProperties()) AddRow(type);
}

void UpgradeMenuScreen::AddRow(ShipPropertyType type) {
    auto* row = rows.Add(UpgradePropertyEntry, *Content);
    if (!row) return;
    row->SetUpgradeType(type);
    Listen<&UpgradeMenuScreen::OnUpgradeEntryClicked>(row->Clicked);
}

void UpgradeMenuScreen::onObjectReleased(engine::Object& released) {
    Dialog::onObjectReleased(released);
    // The next Show fills the list again.
    rows.Clear();
}

void UpgradeMenuScreen::OnUpgradeEntryClicked(bool canPay) {
    if (canPay) return;
    if (Warning) Warning->Pulse({});
    // The hint where to get credits waits for its tutorial key; the pulse above doesn't.
    if (WarningHighlight && TutorialManager::Instance().ExistsTutorialKey("ENABLED_CRYSTAL_UI"))
        WarningHighlight->SetHighlight(true);
}

// ---- the fight behind it ----

void UpgradeMenuScreen::FadeIn(Callback<> callback) {
    // Either time stops or the camera moves closer, not both.
    if (!FeatureToggles::DontPauseInUpgradeMenu())
        TimeManager::Instance().StopForMenu();
    else if (CameraMover* camera = CameraMover::Instance())
        camera->ZoomIn();
    // Called at once, without waiting for the camera.
    callback();
}

void UpgradeMenuScreen::FadeOut(Callback<> callback) {
    // Runs in both variants, since this is what ends the pause from FadeIn. The camera zooms out
    // only in the variant that zoomed it in.
    TimeManager::Instance().FadeTimeFactor(1, 0.3f, SplineEasing::CubicOut);
    if (CameraMover* camera = CameraMover::Instance(); camera && FeatureToggles::DontPauseInUpgradeMenu())
        camera->ZoomOut();
    callback();
}

}  // namespace velmora::ui
