/*
 * Ties each of the three buttons to one resolution and shows the progress of both savegames. The
 * answer leaves through the config's EndedCallback, and the back key gives the same one as the
 * logout button.
 */
#include "screens/signins/FacebookConflictScreen.h"

#include "core/texts/GameUtil.h"

namespace velmora::ui {

REGISTER_COMPONENT(FacebookConflictScreen);

void FacebookConflictScreen::OnCreate() {
    using enum FacebookConflictResolution;
    WhenTapped<&FacebookConflictScreen::Answer<UseCloud>>(UseCloudButton, this);
    WhenTapped<&FacebookConflictScreen::Answer<UseLocal>>(UseLocalButton, this);
    WhenTapped<&FacebookConflictScreen::Answer<Logout>>(LogoutButton, this);
}

void FacebookConflictScreen::Show(bool) {
    using util::GameUtil::DoubleToFormatedString;
    // The local values are numbers and need formatting; the remote ones are text already and are
    // passed on as they are.
    LocalUserData->SetText(DoubleToFormatedString(config->LocalUserHighestSector),
                           DoubleToFormatedString(config->LocalUserDimension));
    RemoteUserData->SetText(config->RemoteUserHighestSector, config->RemoteUserDimension);
}

}  // namespace velmora::ui
