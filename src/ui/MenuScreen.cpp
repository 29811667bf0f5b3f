/*
 * Taps and the back key go through Leave, which may ask the tutorial; a panel's Closed event goes
 * straight to Close.
 */
#include "ui/MenuScreen.h"

#include "rules/TutorialManager.h"

namespace velmora {

REGISTER_COMPONENT(MenuScreen);

void MenuScreen::OnCreate() {
    WhenTapped<&MenuScreen::Leave>(ClickCatcher, this);
    WhenTapped<&MenuScreen::Leave>(CloseButton, this);
    Owner().ForEachInChildren<MenuPanel>(
        [this](MenuPanel& panel) { panel.Closed.Add<&MenuScreen::Close>(this); });
}

void MenuScreen::Leave() {
    // An empty CloseId skips the question.
    if (CloseId.empty() || TutorialManager::Instance().IsButtonAllowed(CloseId)) Close();
}

}  // namespace velmora
