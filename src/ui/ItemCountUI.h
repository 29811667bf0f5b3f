#pragma once

// How many of an item the player owns. The number rolls to its new value, and a tap opens the shop that sells
// the item.

#include "core/ItemTypes.h"
#include "core/easing/Glide.h"
#include "engine/ui/Image.h"
#include "ui/LocalizableText.h"
#include "ui/ShopOpener.h"
#include "ui/TutorialAwareButton.h"

namespace velmora {

class ItemCountUI : public engine::Component {
public:
    void Fields(engine::FieldList& f) {
        f.Required(FIELDS(Text));
        f(FIELDS(Item, ItemImage, Button, ShopType));
    }
    void SetItemType(ConsumableItemType type);

    /// Shows the count and follows it from now on.
    void Reset();
    /// Stops following the count.
    void onObjectReleased();

    void OnStart() override { Reset(); }
    void OnUpdate() override;
    void OnDestroy() override { onObjectReleased(); }

    ConsumableItemType Item = ConsumableItemType::None;
    engine::Ref<engine::Image> ItemImage;
    engine::Ref<LocalizableText> Text;
    engine::Ref<TutorialAwareButton> Button;
    velmora::ShopType ShopType = velmora::ShopType::None;

private:
    void ShowCount();
    void ShowValue(double value);
    void OnInventoryChanged();
    void OnClicked();

    util::DoubleGlide count;
    bool handlersRegistered = false;
};

}  // namespace velmora
