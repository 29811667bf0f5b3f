/*
 * Fills a tile of a research tree from its Config and the player's ship data. Refresh sets the
 * picture, name, lock and level and ends in ShowResearch, which sets the markers for running,
 * completed and possible research. ShowResearch also runs on each update, so the countdown goes on
 * without a full Refresh.
 */
#include "screens/research/TechtreeEntryUI.h"

#include "core/Phase.h"
#include "core/assets/AssetCache.h"
#include "core/texts/GameUtil.h"
#include "gamedb/TransactionDBManager.h"
#include "rules/ResearchBookings.h"

using velmora::transaction::TransactionDBManager;

namespace velmora::ui {

REGISTER_COMPONENT(TechtreeEntryUI, Phase::Interface);

void TechtreeEntryUI::OnActivate() {
    Listen<&TechtreeEntryUI::OnClicked>(Button->Clicked);
    Refresh();
}

void TechtreeEntryUI::Refresh() {
    const auto& ship = TransactionDBManager::Instance().ShipData();
    const int level = Config->GetLevel(ship);
    const bool isMaxed = Config->IsMaxedLevel(level);
    // The grey picture stands for level 0, before the first level has been gained.
    Image->SetSprite(AssetCache::Instance().LoadSync(level > 0 ? Config->Image : Config->GreyImage));
    Name->SetText(Config->Name.LocalizedText());
    LockImage->SetActive(!Config->IsUnlocked(ship));
    LevelLabel->SetText(level);
    LevelLabel->Owner().SetActive(!isMaxed);
    MaxLabel->SetActive(isMaxed);
    ShowResearch();
}

void TechtreeEntryUI::ShowResearch() {
    const TransactionDBManager& database = TransactionDBManager::Instance();
    const ResearchState state = TechtreeManager::Instance().GetState(*Config);
    ResearchingUI->SetActive(state == ResearchState::Researching);
    CompletedUI->SetActive(state == ResearchState::Complete);
    // Shown only where research could start now. The test for the highest level stands before
    // CanUpgrade, so a maxed entry never gets that far.
    UpgradeIndicator->SetActive(state == ResearchState::None &&
                                !Config->IsMaxedLevel(Config->GetLevel(database.ShipData())) &&
                                Config->CanUpgrade(database.ShipData(), database.Inventory()));
    if (state == ResearchState::Researching)
        TimerLabel->SetText(
            util::GameUtil::TimeSpanToShortCountdown(ResearchBookings::TimeLeft(Config->Category)));
}

}  // namespace velmora::ui
