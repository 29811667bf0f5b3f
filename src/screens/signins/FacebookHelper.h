#pragma once

namespace velmora::ui::FacebookHelper {

/// Opens the game's page in the social network: in the network's own app if it is installed, otherwise in the
/// browser.
void OpenFacebookPage();

}  // namespace velmora::ui::FacebookHelper
