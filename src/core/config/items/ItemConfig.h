#pragma once

// How a currency or an item looks, what it is called, and where on the screen it flies when it is won.

#include "core/HudPositionType.h"
#include "core/ItemTypes.h"
#include "core/ShopTypes.h"
#include "core/texts/LocalizableTextProperty.h"
#include "engine/Record.h"
#include "engine/Template.h"
#include "engine/graphics/Sprite.h"

namespace velmora {

class ItemConfig : public engine::Record {
public:
    void Fields(engine::FieldList& f);
    /// SmallImage is only authored for pictures that are unclear at a small size.
    void OnLoaded() {
        if (!SmallImage) SmallImage = Image;
    }
    void Check(std::vector<std::string>& complaints) const override;

    EventRewardType Type{};  // says whether it is a currency or an item
    velmora::Currency Currency{};
    ConsumableItemType ItemType = ConsumableItemType::None;
    std::shared_ptr<engine::Sprite> Image;
    std::shared_ptr<engine::Sprite> SmallImage;
    std::shared_ptr<engine::Sprite> GreyImage;
    std::shared_ptr<engine::Template> HudParticle;
    HudPositionType HudParticleTarget{};
    LocalizableTextProperty Name;
    LocalizableTextProperty Description;
};

}  // namespace velmora
