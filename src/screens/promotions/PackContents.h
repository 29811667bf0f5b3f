#pragma once

// Shows what an offer for real money contains, with the amounts that will be booked.

#include <vector>

#include "engine/ui/Text.h"
#include "ui/ItemView.h"

namespace velmora {
class PremiumShopItemConfig;
}

namespace velmora::ui {

class PackContents : public engine::Component {
public:
    void Fields(engine::FieldList& f) { f(FIELDS(CrystalAmount, EnergyAmount, Items, PartAmounts)); }
    void Show(const PremiumShopItemConfig& pack);

private:
    engine::Ref<engine::Text> CrystalAmount, EnergyAmount;
    std::vector<engine::Ref<ItemView>> Items;
    std::vector<engine::Ref<LocalizableText>> PartAmounts;  // of fragments, in the pack's order
};

}  // namespace velmora::ui
