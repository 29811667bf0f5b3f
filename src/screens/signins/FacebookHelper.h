#pragma once

namespace velmora::ui::FacebookHelper {

/// Leads to the game's page in the community: in the community's own program where the player has it, and in
/// the browser elsewhere.
void OpenFacebookPage();

}  // namespace velmora::ui::FacebookHelper
