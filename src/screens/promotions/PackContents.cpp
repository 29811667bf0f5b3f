/*
 * Fills the widgets of an offer from its config in a single pass; nothing is kept between calls.
 */
#include "screens/promotions/PackContents.h"

#include "core/config/shop/PremiumShopItemConfig.h"
#include "core/texts/GameUtil.h"
#include "engine/Numbers.h"

namespace velmora::ui {

REGISTER_COMPONENT(PackContents);

void PackContents::Show(const PremiumShopItemConfig& pack) {
    if (CrystalAmount) CrystalAmount->SetText(util::GameUtil::DoubleToFormatedString(pack.GetCrystals()));
    // A pack can hold several energy entries, but there is one text: entries of 20 and 30 show as
    // 50.
    int energy = 0;
    for (const auto& entry : pack.GetEnergy()) energy += entry.Amount;
    if (EnergyAmount) EnergyAmount->SetText(std::to_string(energy));
    const auto& items = pack.GetItems();
    // Slots beyond the pack's items are switched off, so a reused view shows none left from an
    // earlier pack.
    for (size_t i = 0; i < Items.size(); ++i) {
        Items[i]->Owner().SetActive(i < items.size());
        if (i < items.size()) Items[i]->Show(items[i].Type, engine::ToInteger<int>(items[i].Amount));
    }
    const auto& parts = pack.GetShipParts();
    for (size_t i = 0; i < PartAmounts.size() && i < parts.size(); ++i)
        PartAmounts[i]->SetText(parts[i].Amount);
}

}  // namespace velmora::ui
