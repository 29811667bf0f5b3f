#include "screens/gamemenu/GameMenuScreen.h"

#include "rules/TutorialManager.h"

namespace velmora::ui {

REGISTER_COMPONENT(GameMenuScreen);

void GameMenuScreen::OnCreate() {
    WhenTapped<&GameMenuScreen::Close>(ClickCatcher, this);
    WhenTapped<&GameMenuScreen::Close>(CloseButton, this);
}

void GameMenuScreen::Close() {
    if (TutorialManager::Instance().IsButtonAllowed("CLICK_CATCHER")) CallOnce(config->CloseCallback);
}

}  // namespace velmora::ui
