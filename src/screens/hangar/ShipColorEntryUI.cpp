/*
 * Fills a colour's entry and locks it while the highest sector is below UnlockSector: for 20, it
 * is locked at sector 19 and open at 20.
 */
#include "screens/hangar/ShipColorEntryUI.h"

#include "core/config/ship/ShipColorStyleConfig.h"
#include "rules/GameProgressManager.h"

namespace velmora::ui {

REGISTER_COMPONENT(ShipColorEntryUI);

bool ShipColorEntryUI::IsLocked() const {
    return GameProgressManager::Instance().HighestSector() < config->UnlockSector;
}

void ShipColorEntryUI::SetConfig(const ShipColorStyleConfig& color) {
    // IsLocked reads config, so this comes first.
    config = &color;
    Owner().SetName(color.Asset::Name());  // scripts find the entry by this name
    Image->SetSprite(color.Image);
    if (IsLocked()) Button->Get<engine::Image>()->SetSprite(LockedBackground);
    LockedText->SetText(color.UnlockSector);
    LockedGroup->SetActive(IsLocked());
}

}  // namespace velmora::ui
