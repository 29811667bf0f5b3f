/*
 * Shows what the next level of a research costs in minerals, required research and time. SetConfig
 * keeps that level in `next` and spreads its lists over a fixed number of elements, hiding those
 * left over. The tap handlers from OnCreate read `next` only when tapped, so they need no change
 * when another research is shown.
 */
#include "screens/research/TechtreeUpgradeCostUI.h"

#include "core/assets/AssetCache.h"
#include "core/config/items/ItemConfig.h"
#include "core/texts/GameUtil.h"
#include "gamedb/TransactionDBManager.h"
#include "rules/ItemManager.h"
#include "rules/WalletManager.h"

namespace velmora::ui {

REGISTER_COMPONENT(TechtreeUpgradeScreenResourceUI);
REGISTER_COMPONENT(TechtreeUpgradeCostUI);

void TechtreeUpgradeScreenResourceUI::SetData(std::shared_ptr<engine::Sprite> sprite, int have, int need) {
    Image->SetSprite(std::move(sprite));
    Text->SetText(have, need);
    // Exactly enough is enough: 15 of 15 keeps TextColor, 14 of 15 gets ErrorColor.
    Text->Get<engine::Text>()->SetColor(have < need ? ErrorColor : TextColor);
}

void TechtreeUpgradeCostUI::OnCreate() {
    // Each element of Techtree needs a Button here, although Fields doesn't require one.
    for (size_t i = 0; i < Techtree.size(); ++i)
        Techtree[i]->Button->Clicked.Add(this, [this, i] { ResearchClicked(*next->Parents[i].Parent); });
}

void TechtreeUpgradeCostUI::SetConfig(const TechtreeEntryConfig& entry) {
    const auto& ship = transaction::TransactionDBManager::Instance().ShipData();
    next = entry.GetLevelData(entry.GetLevel(ship) + 1);
    TimerLabel->SetText(util::GameUtil::TimeSpanToString(engine::TimeSpan::FromSeconds(next->Duration)));
    for (size_t i = 0; i < Resources.size(); ++i) {
        Resources[i]->Owner().SetActive(i < next->Costs.size());
        // Must come before Costs[i] is read: with 2 costs and 4 elements, the indices 2 and 3 are
        // only hidden.
        if (i >= next->Costs.size()) continue;
        const auto& [item, amount] = next->Costs[i];
        const ItemConfig* look = ItemManager::Instance().GetConfigByType(item);
        Resources[i]->SetData(look ? look->SmallImage : nullptr, WalletManager::Instance().GetItemCount(item),
                              amount);
    }
    for (size_t i = 0; i < Techtree.size(); ++i) {
        Techtree[i]->Owner().SetActive(i < next->Parents.size());
        if (i >= next->Parents.size()) continue;
        const auto& [parent, level] = next->Parents[i];
        Techtree[i]->SetData(AssetCache::Instance().LoadSync(parent->Image), parent->GetLevel(ship), level);
    }
}

}  // namespace velmora::ui
