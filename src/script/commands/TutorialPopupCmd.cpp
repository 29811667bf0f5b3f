/*
 * Pushes or pops a tutorial message. With Wait, the command stays active until OnTapped, and
 * awaited remembers its message so that a tap or a kill closes just that one.
 */
#include "script/commands/TutorialPopupCmd.h"

#include <utility>

#include "ui/OpenScreen.h"
#include "ui/TutorialPopup.h"

namespace velmora::statemachine {

REGISTER_COMMAND(TutorialPopupCmd);

void TutorialPopupCmd::OnEnter() {
    if (ActionType == TutorialPopupActionType::Push) return Push();
    // Pops the top message, whichever command pushed it.
    if (ScreenController* messages = ScreenController::TutorialInstance()) messages->PopScreen();
    Finished();
}

void TutorialPopupCmd::Push() {
    const auto message = AssetCache::Instance().LoadSync(PopupReference);
    ScreenController* messages = LayerFor<TutorialPopupConfig>(message, ScreenType::Tutorial);
    if (!messages) return Finished();  // without a screen, the player could never tap it
    if (!Wait) {
        messages->PushScreen(message);
        return Finished();
    }
    // The config carries the tap callback and also identifies the message when CloseOwn closes it.
    const auto config = std::make_shared<TutorialPopupConfig>();
    config->ClickCallback = engine::Callback<>::Of<&TutorialPopupCmd::OnTapped>(this);
    awaited = config;
    messages->PushScreen(message, config);
}

void TutorialPopupCmd::OnTapped() {
    CloseOwn();
    Finished();
}

void TutorialPopupCmd::CloseOwn() {
    // Cleared before closing, so a second call, such as a kill after the tap, closes nothing.
    const auto own = std::exchange(awaited, nullptr);
    if (ScreenController* messages = ScreenController::TutorialInstance(); messages && own)
        messages->Close(own, false);
}

}  // namespace velmora::statemachine
