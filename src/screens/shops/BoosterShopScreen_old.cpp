/*
 * A tap and the back key share one handler, which calls EndedCallback when the tutorial allows.
 */
#include "screens/shops/BoosterShopScreen_old.h"

#include "rules/TutorialManager.h"

namespace velmora::ui {

REGISTER_COMPONENT(BoosterShopScreen_old);

void BoosterShopScreen_old::OnBackKey() {
    if (TutorialManager::Instance().IsButtonAllowed("ClickCatcher")) CallOnce(config->EndedCallback);
}

}  // namespace velmora::ui
