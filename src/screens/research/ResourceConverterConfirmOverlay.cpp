/*
 * Shows both sides of a conversion, with picture and amount, and asks for a yes or no. The amounts
 * come ready from the config; nothing is calculated here.
 */
#include "screens/research/ResourceConverterConfirmOverlay.h"

#include "rules/ItemManager.h"

namespace velmora::ui {

REGISTER_COMPONENT(ResourceConverterConfirmOverlay);

void ResourceConverterConfirmOverlay::OnCreate() {
    // A tap beside the dialog counts as no, so only the yes button can confirm by touch.
    WhenTapped<&ResourceConverterConfirmOverlay::No>(ClickCatcher, this);
    WhenTapped<&ResourceConverterConfirmOverlay::Yes>(YesButton, this);
    WhenTapped<&ResourceConverterConfirmOverlay::No>(NoButton, this);
}

void ResourceConverterConfirmOverlay::Show(bool) {
    const ItemManager& items = ItemManager::Instance();
    SourceImage->SetSprite(items.PictureOf(config->SourceType));
    SourceCount->SetText(config->SourceCount);
    DestinationImage->SetSprite(items.PictureOf(config->DestinationType));
    DestinationCount->SetText(config->DestinationCount);
}

}  // namespace velmora::ui
