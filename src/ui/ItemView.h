#pragma once

// Shows an item and its count: in a bundle, in a chest, among the loot.

#include "core/ItemTypes.h"
#include "engine/ui/Image.h"
#include "ui/LocalizableText.h"

namespace velmora {

class ItemView : public engine::Component {
public:
    void Fields(engine::FieldList& f) {
        f.Required(FIELDS(Image));
        f(FIELDS(Count));
    }
    /// A count of 1 isn't shown.
    void Show(ConsumableItemType item, int count);

private:
    engine::Ref<engine::Image> Image;
    engine::Ref<LocalizableText> Count;
};

}  // namespace velmora
