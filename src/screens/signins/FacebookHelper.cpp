/*
 * Chooses between a browser link and an app link, depending on whether the network's app is
 * installed.
 */
#include "screens/signins/FacebookHelper.h"

#include "engine/Platform.h"
#include "engine/web/Links.h"
#include "online/account/FBManager.h"
#include "ui/GameLinks.h"

namespace velmora::ui {

void FacebookHelper::OpenFacebookPage() {
    if (!FBManager::IsFBAppInstalled()) {
        engine::OpenLink(GameLinks::kSocialPage);
        return;
    }
    // Only the platform name "iOS" gets the profile link; other names get the page link.
    const bool isPhone = engine::Platform::Current().name == "iOS";
    engine::OpenAppLink(isPhone ? GameLinks::kSocialAppProfile : GameLinks::kSocialAppPage);
}

}  // namespace velmora::ui
