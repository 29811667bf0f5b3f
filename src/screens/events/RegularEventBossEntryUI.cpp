/*
 * Shows one boss of an event in the list. SetData fills in what stays the same for the entry, then
 * SetState chooses the parts to show for a defeated, current or later boss. SetData must come
 * first, because SetState uses the doubler that it stores.
 */
#include "screens/events/RegularEventBossEntryUI.h"

#include <algorithm>

#include "core/assets/AssetCache.h"
#include "gamedb/TransactionDBManager.h"
#include "gamedb/model/Statistics.h"
#include "rules/ItemManager.h"
#include "rules/SectorBalancing.h"
#include "rules/WalletManager.h"

namespace velmora::ui {

REGISTER_COMPONENT(RegularEventBossEntryUI);

float BossHealthLeft(int sector, const EventConfig& event) {
    const auto& progress = transaction::TransactionDBManager::Instance().Statistics().eventProgress;
    const double health = balancing::SectorBalancing::Instance().GetBossHealth(sector);
    const double damage = progress.GetBossDamage(event.Id);
    // With a health of 2000, damage of 500 gives 0.75, and damage of 2500 is clamped to 0. The
    // test for a health above 0 prevents a division by zero.
    return health > 0 ? static_cast<float>(std::clamp((health - damage) / health, 0.0, 1.0)) : 0;
}

void RegularEventBossEntryUI::Fields(engine::FieldList& f) {
    f.Required(FIELDS(Name, XP, XPIcon, EntryNr, HealthBar, BossImage, BossDefeatedImage, DefeatedGroup,
                      ActiveGroup, EPGroup));
    f(FIELDS(ActiveMarker, DoubleEPMarker));
}

void RegularEventBossEntryUI::SetData(int idx, const EventBossEntry& entry, const EventConfig& event) {
    const auto picture = AssetCache::Instance().LoadSync(entry.BossImage);
    doubler = event.EPDoubler;
    XPIcon->SetSprite(ItemManager::Instance().PictureOf(event.XPItem));
    Name->SetText(entry.Name.LocalizedText());
    EntryNr->SetText(idx + 1);
    XP->SetText(std::to_string(entry.XP));
    // Both images get the same picture, as SetState only switches groups and loads nothing.
    BossImage->SetSprite(picture);
    BossDefeatedImage->SetSprite(picture);
    // The damage is stored per event, not per boss, so the value is right just for the current
    // boss. SetState hides the bar of the others.
    HealthBar->SetProgress(BossHealthLeft(entry.Sector, event), 0);
}

void RegularEventBossEntryUI::SetState(State state) {
    const bool isCurrent = state == State::Current, isDefeated = state == State::Completed;
    if (ActiveMarker) ActiveMarker->SetActive(isCurrent);
    HealthBar->Owner().SetActive(isCurrent);
    ActiveGroup->SetActive(!isDefeated);
    EPGroup->SetActive(!isDefeated);
    DefeatedGroup->SetActive(isDefeated);
    // The marker needs an event that has a doubler item and a player who holds at least one; the
    // test for None comes first so that the wallet isn't asked about no item.
    if (DoubleEPMarker)
        DoubleEPMarker->SetActive(isCurrent && doubler != ConsumableItemType::None &&
                                  WalletManager::Instance().GetItemCount(doubler) > 0);
}

}  // namespace velmora::ui
