/*
 * Carries the player out of a sector, through a bounty rush or into the next dimension. Sector
 * jumps enter by switchToJumpSectorState, whose routine changes the sector behind the hyperspeed
 * effect and then hands over to the enemy state; isChangingPhase keeps a second one from starting
 * meanwhile. A dimension jump enters by Ascent, which books first and only then stops the fight,
 * so a refusal leaves the level running.
 */
#include "actions/ProfileTransactions.h"
#include "combat/abilities/AbilityManager.h"
#include "combat/ship/PlayerShip.h"
#include "combat/visuals/LevelBackgroundManager.h"
#include "core/lifecycle/Lifecycle.h"
#include "core/scene/InterSceneContext.h"
#include "core/scene/ScreenFader.h"
#include "core/time/TimeManager.h"
#include "engine/Log.h"
#include "gamedb/TransactionDBManager.h"
#include "level/BountyRushContext.h"
#include "level/InGameTransitionManager.h"
#include "level/LevelContext.h"
#include "online/account/GooglePlayConfig.h"
#include "online/account/GooglePlayPlugin.h"
#include "online/tracking/TrackingHub.h"
#include "rules/DimensionJumpOffer.h"
#include "rules/FightBookings.h"
#include "rules/GameProgressManager.h"
#include "rules/SectorBalancing.h"
#include "rules/TutorialManager.h"

using engine::Answer;
using engine::Routine;
using velmora::balancing::SectorBalancing;
using velmora::transaction::TransactionDBManager;

namespace velmora {

// ---- to the next sector ----

void LevelContext::switchToJumpSectorState() {
    if (!switchState(ContextState::JumpSector)) return;
    // With delaySectorJump set the level stays in the JumpSector state without a routine, until
    // ResumeSectorJump calls this again. So switchState has to accept JumpSector while it is
    // already the state.
    if (delaySectorJump || isChangingPhase) return;
    isChangingPhase = true;
    StartRoutine(JumpSector());
}

void LevelContext::ResumeSectorJump() {
    delaySectorJump = false;
    if (state == ContextState::JumpSector) switchToJumpSectorState();
}

Routine LevelContext::JumpSector() {
    updateLeaderboard();
    if (playerShip) playerShip->DeactivatWeapons();
    StartCutscene();
    co_await Play(&InGameTransitionManager::FadeInHyperSpeed);
    // Sector, rush and background change between the two fades, so that the hyperspeed effect
    // covers them.
    GameProgressManager::Instance().NotifySectorChanged();
    if (BountyRushContext::Instance().IsActive()) RushThroughSectors();
    // Comes after the rush, so that a milestone reached by skipping sectors is counted in this
    // jump.
    trackUASectorProgression();
    if (auto* background = LevelBackgroundManager::Instance()) {
        Answer<> changed;
        background->UpdateSectorBackground(changed);
        // Fading out has to wait for the new background, or the old one could still be seen.
        co_await changed;
    }
    co_await Play(&InGameTransitionManager::FadeOutHyperSpeed);
    // Has to be cleared before the enemy state starts, because the next jump would otherwise be
    // turned away.
    isChangingPhase = false;
    if (playerShip) playerShip->ActivateWeapons();
    switchLevelEnemyState();
}

void LevelContext::updateLeaderboard() {
    GooglePlayPlugin::SubmitLeaderboard(GooglePlayConfig::Get()->HighestSectorBoard,
                                        GameProgressManager::Instance().HighestSector());
}

/// Reports to the analytics, once per milestone, how far the player has come.
void LevelContext::trackUASectorProgression() {
    const TutorialManager& tutorial = TutorialManager::Instance();
    for (const int milestone : {50, 100}) {
        // The tutorial key is the memory of what was reported. With a highest sector of 73, 50 is
        // reported unless its key exists, and 100 is passed over.
        const std::string key = "sector_completed_" + std::to_string(milestone);
        if (GameProgressManager::Instance().HighestSector() < milestone || tutorial.ExistsTutorialKey(key))
            continue;
        TrackingHub::Instance().TrackUAEvent(key);
        TransactionDBManager::Instance().ApplyTransaction(transaction::SetTutorialTransaction(key, true));
    }
}

// ---- a rush from boss to boss ----

void LevelContext::bountyRushToNextBoss() {
    const GameProgressManager& progress = GameProgressManager::Instance();
    // Books the enemies still left as destroyed. Then a boss is fought if the sector has one,
    // otherwise the sector is completed and left; if that is refused, the fight goes on with the
    // next group.
    FightBookings::Kill(progress.LeftEnemiesInSector(), FightBookings::KillContext::BountyRush);
    if (SectorBalancing::Instance().HasBoss(progress.CurrentSector())) return switchToBossIntroState();
    if (FightBookings::CompleteSector()) return switchToJumpSectorState();
    StartRoutine(FightNextGroup());
}

void LevelContext::RushThroughSectors() {
    constexpr int farthest = 50;  // sectors; a limit in case the configuration has no further boss
    const SectorBalancing& balancing = SectorBalancing::Instance();
    GameProgressManager& progress = GameProgressManager::Instance();
    for (int passed = 0; passed < farthest; ++passed) {
        // Read anew in each pass, since CompleteSector moves it on. From sector 11 with the next
        // boss in 15, sectors 11 to 14 are killed and completed; 15 is only killed, and its boss
        // is left to fight.
        const int sector = progress.CurrentSector();
        const int enemies = balancing.GetEnemyCountForSector(sector);
        if (!FightBookings::Kill(enemies, FightBookings::KillContext::BountyRush)) break;
        if (balancing.HasBoss(sector) || !FightBookings::CompleteSector()) break;
    }
    // Told once after the loop, so listeners see the sector where the rush ended and not each one
    // on the way.
    progress.NotifySectorChanged();
    progress.NotifySectorProgressChanged();
}

// ---- to the next dimension ----

bool LevelContext::Ascent(double darkMatter, int missileStorms) {
    if (!IsActive()) return false;  // the jump has started already
    // The booked amounts come from this offer; the darkMatter argument goes only into the rewards
    // handed to the next scene.
    const auto offer = DimensionJumpOffer::Now();
    transaction::DimensionJumpTransaction jump(GameProgressManager::Instance().Dimension(),
                                               offer.CurrentSector, offer.CollectedDarkMatter,
                                               offer.CurrentBonus);
    if (missileStorms > 0) jump.AddItems(ConsumableItemType::HyperDrive_120sec, missileStorms);
    // Nothing of the fight has been touched up to here, so after a refusal the player can play on.
    if (!TransactionDBManager::Instance().ApplyTransaction(jump)) {
        engine::LogError("The dimension jump can't be booked.");
        return false;
    }

    const auto rewards = std::make_shared<PremiumRewardConfig>(Rewards{{Currency::DarkMatter, darkMatter}},
                                                               PremiumRewardConfig::IntroType::DimensionJump);
    if (missileStorms > 0) rewards->Add(Reward{ConsumableItemType::HyperDrive_120sec, 1.0 * missileStorms});
    util::InterSceneContext& scenes = util::InterSceneContext::Instance();
    scenes.Set(util::SceneKeys::AscensionFxConfig, rewards);
    scenes.Set(util::SceneKeys::IgnoreIdleRewardOnce, true);
    // Stop the running fight: its kills and bosses would be booked for the next dimension.
    StopRoutines();
    SetEnabled(false);
    TimeManager::Instance().SetTimeFactor(0);
    // Must follow StopRoutines, which would otherwise end this routine too.
    StartRoutine(JumpToNextDimension());
    return true;
}

Routine LevelContext::JumpToNextDimension() {
    StartCutscene();
    MakeAllInvincible();
    Answer<> dark;
    ScreenFader::ToBlack(0.5f, dark);
    // The boss fight and the abilities are reset only once the screen is black, and the change of
    // the lifecycle state comes last.
    co_await dark;
    GameProgressManager::Instance().OnBossFightEnded();
    AbilityManager::Instance().ResetAbilities();
    EndCutscene();
    Lifecycle::Instance().switchState(LifecycleState::DimensionJump);
}

}  // namespace velmora
