/*
 * Fills the image and the count from the item's config, and hides the whole object when the item
 * has none.
 */
#include "ui/ItemView.h"

#include "core/config/items/ItemConfig.h"
#include "rules/ItemManager.h"

namespace velmora {

REGISTER_COMPONENT(ItemView);

void ItemView::Show(ConsumableItemType item, int count) {
    const ItemConfig* config = ItemManager::Instance().GetConfigByType(item);
    Owner().SetActive(config != nullptr);
    if (!config) return;
    Image->SetSprite(config->Image);
    if (!Count) return;
    // Hidden for 0 as well as for 1.
    Count->Owner().SetActive(count > 1);
    Count->SetText(count);
}

}  // namespace velmora
