#include "ui/MenuScreen.h"

#include "rules/TutorialManager.h"

namespace velmora {

void MenuScreen::OnCreate() {
    WhenTapped<&MenuScreen::Leave>(ClickCatcher, this);
    WhenTapped<&MenuScreen::Leave>(CloseButton, this);
}

void MenuScreen::Leave() {
    if (CloseId.empty() || TutorialManager::Instance().IsButtonAllowed(CloseId)) Close();
}

}  // namespace velmora
