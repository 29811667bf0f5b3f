#include "script/commands/TutorialPopupCmd.h"

#include <utility>

#include "ui/OpenScreen.h"
#include "ui/TutorialPopup.h"

namespace velmora::statemachine {

REGISTER_COMMAND(TutorialPopupCmd);

namespace {

void CloseMessage() {
    if (ScreenController* messages = ScreenController::TutorialInstance()) messages->PopScreen();
}

}  // namespace

void TutorialPopupCmd::OnEnter() {
    if (ActionType == TutorialPopupActionType::Push) return Push();
    CloseMessage();
    Finished();
}

void TutorialPopupCmd::Push() {
    const ScreenReference<TutorialPopupConfig> message(PopupReference.GetGUID(), PopupReference.Path(),
                                                       PopupReference.PrefetchableId());
    ScreenController* messages = LayerFor(message, ScreenType::Tutorial);
    if (!messages) return Finished();  // nobody could ever tap it
    const auto config = std::make_shared<TutorialPopupConfig>();
    popupVisible = Wait;
    if (Wait) config->ClickCallback = engine::Callback<>::Of<&TutorialPopupCmd::OnTapped>(this);
    messages->PushScreen(message, config);
    if (!Wait) Finished();
}

void TutorialPopupCmd::OnTapped() {
    CloseOwn();
    Finished();
}

void TutorialPopupCmd::CloseOwn() {
    if (std::exchange(popupVisible, false)) CloseMessage();
}

}  // namespace velmora::statemachine
