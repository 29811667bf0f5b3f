/*
 * Mirrors the state of GameProgressManager in the fight's interface. Its events drive the number
 * and the bar, while OnUpdate asks it in each frame what a boss fight hides. Clicks on the two
 * boss buttons are passed on as BossButtonClicked and EscapeButtonClicked, and which button is
 * visible is decided by callers of the SectorProgressDisplay methods.
 */
#include "screens/fight/GameProgressUI.h"

#include "core/Phase.h"
#include "core/scene/EventLevel.h"
#include "core/scene/InterSceneContext.h"
#include "engine/World.h"
#include "gamedb/TransactionDBManager.h"
#include "gamedb/model/Statistics.h"
#include "rules/GameProgressManager.h"
#include "rules/SectorBalancing.h"
#include "rules/TutorialManager.h"

namespace velmora::ui {

REGISTER_COMPONENT(GameProgressUI, Phase::Interface);

namespace {

/// The sector or, in an event's fight, the player's progress in that event.
int ShownNumber() {
    if (!IsEventLevel()) return GameProgressManager::Instance().CurrentSector();
    const auto event = util::InterSceneContext::Instance().Get<std::string>(util::SceneKeys::GameEventId);
    return transaction::TransactionDBManager::Instance().Statistics().eventProgress.getEventProgress(event);
}

}  // namespace

void GameProgressUI::OnActivate() {
    GameProgressManager& progress = GameProgressManager::Instance();
    Listen<&GameProgressUI::ShowProgress>(progress.SectorProgressChanged);
    Listen<&GameProgressUI::UpdateUI>(progress.SectorChanged);
    Listen<&GameProgressUI::OnFightBoss>(FightBossButton->Clicked);
    Listen<&GameProgressUI::OnExitBoss>(ExitBossButton->Clicked);
}

void GameProgressUI::OnStart() { UpdateUI(); }

void GameProgressUI::UpdateUI() {
    SectorLabel->SetText(ShownNumber());
    // The boss depends on the current sector even when the label shows an event's progress. The
    // answer is kept for OnUpdate.
    hasBoss = balancing::SectorBalancing::Instance().HasBoss(GameProgressManager::Instance().CurrentSector());
    if (Skull) Skull->SetActive(hasBoss);
    ShowProgress();
}

void GameProgressUI::ShowProgress() {
    const float killed = GameProgressManager::Instance().KilledEnemiesInSectorPerCent();
    // Despite its name the value serves as a fraction: 0.4 makes the fill 0.4 of FillSize.x wide.
    ProgressBarFill->SetSize({killed * FillSize.x, FillSize.y});
}

void GameProgressUI::OnUpdate() {
    const GameProgressManager& progress = GameProgressManager::Instance();
    const bool isFighting = progress.IsBossFightInProgress();
    // True from a lost boss fight until the next one starts, as long as the sector is complete and
    // has a boss. The bar then gives way, but the sector label stays.
    const bool bossWaits = progress.SectorCompleted() && !isFighting && hasBoss && progress.LastBossFailed();
    ProgressGroup->SetActive(!bossWaits && !isFighting && !invisibleProgressBar);
    if (SectoreLabelGroup) SectoreLabelGroup->SetActive(!isFighting);
}

void GameProgressUI::ClearBossButtons() {
    // Ends the highlight before the button it belongs to is hidden.
    TutorialManager::Instance().HighlightTutorialUI(FightBossButton->TutorialId(), false, false);
    FightBossButton->Owner().SetActive(false);
    ExitBossButton->Owner().SetActive(false);
}

void GameProgressUI::ActivateFightBossButton() {
    ExitBossButton->Owner().SetActive(false);
    FightBossButton->Owner().SetActive(true);
    // A button that is shown for the first time registers a frame later, and the manager highlights it then.
    TutorialManager::Instance().HighlightTutorialUI(FightBossButton->TutorialId(), true, true);
}

void GameProgressUI::ActivateExitBossButton() {
    // Clearing first also takes the tutorial highlight off the fight button, which hiding that
    // button alone would not do.
    ClearBossButtons();
    ExitBossButton->Owner().SetActive(true);
}

}  // namespace velmora::ui
