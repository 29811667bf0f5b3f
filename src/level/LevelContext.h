#pragma once

// Leads the fight through a sector: waves of enemies, the boss, the jump to the next one; the ship's death,
// and the leap to another dimension. What the level is doing is its state, and only ways that are on the map
// are taken:
//
//     Init - IdleLoot - PromoPopup - Achievements - LevelEnemies - JumpSector - LevelEnemies ...
//                                                   LevelEnemies - PlayerDied - LevelEnemies
//                                                   LevelEnemies - BossIntro - BossFight
//     BossFight - BossWon - JumpSector, or BossLost, or BossEscaped, or BossLethalDamage - ...
//
// Each way is a routine that reads as what happens. Whoever finds the state changed under it stops.

#include "core/GameStates.h"
#include "core/scene/OnlyOne.h"
#include "engine/animation/Animation.h"
#include "level/FightContext.h"

namespace velmora::transaction {
class CompleteSectorTransaction_v2;
}

namespace velmora {

class LevelContext : public OnlyOne<LevelContext, FightWithStates<LevelState>> {
public:
    // How the fight goes on by itself
    void EnableAutoTriggerLevelEnemies();
    void DisableAutoTriggerLevelEnemies() { autoTriggerLevelEnemies = false; }
    /// The question at the ship's end is answered with no after a while.
    bool AutoEscapeMode() const { return autoEscapeMode; }
    void SetAutoEscapeMode(bool on) { autoEscapeMode = on; }
    /// A boss's rewards are taken after a while.
    bool AutoCloseRewards() const { return autoCloseRewards; }
    void SetAutoCloseRewards(bool on) { autoCloseRewards = on; }
    /// In this visit. The boss then waits to be called.
    bool LastBossFailed() const { return lastBossFailed; }

    // For scripts: they hold a step back until they have said what they had to say
    void DelayBossSpawn() { delayBossSpawn = true; }
    void ResumeBossSpawn();
    void DelayBossReward() { delayBossReward = true; }
    void ResumeBossReward();
    void DelaySectorJump() { delaySectorJump = true; }
    void ResumeSectorJump();
    void SwitchToBossIntroState() { switchToBossIntroState(); }
    void TriggerGroup(const std::shared_ptr<engine::Template>& group);

    /// The leap to the next dimension. The dark matter is what was promised; with it come boosts of two
    /// minutes each. False when it was refused: then the fight goes on.
    bool Ascent(double darkMatter, int missileStorms);

    // FireGate
    bool IsDamageAllowedForGroup(double damage) const override;

    // LevelWorld
    std::optional<LevelState> SectorState() const override { return state; }

    void Fields(engine::FieldList& f) { f("ShipLost", ShipLost); }
    void OnStart() override;
    void OnUpdate() override;

private:
    using Group = std::shared_ptr<engine::Template>;

    bool IsAllowed(ContextState from, ContextState to) const override;
    bool fastMode() const override;

    // The way into the fight, in LevelContext.cpp
    LifecycleState HomeState() const override { return LifecycleState::Level; }
    engine::Routine Fight() override;
    engine::Routine ShowRewardsOfLastScene();
    engine::Routine ShowPromotion();
    engine::Routine AnnounceAchievements();
    /// The player comes from there.
    void OpenEventMenu();

    // The sector, in LevelContext.cpp
    void switchLevelEnemyState();
    void onCommandGroupCompleted() override;
    engine::Routine FightNextGroup();
    void onPlayerDied(Destructible&) override;
    engine::Routine ReplaceShip();
    void onHyperDriveChanged();
    void onBountyRushChanged() override;
    engine::Routine StartRush();

    // The boss, in LevelContextBoss.cpp
    void switchToBossIntroState();
    engine::Routine IntroduceBoss();
    void GiveUpBoss() override { LoseBoss(ContextState::BossLost); }
    void switchToBossWonState();
    void calculateBossReward(PremiumRewardConfig& shown, transaction::CompleteSectorTransaction_v2& booked);
    engine::Routine ShowBossReward(std::shared_ptr<PremiumRewardConfig> rewards);
    void LoseBoss(ContextState how);
    engine::Routine LeaveBossFight();
    void onFightBossButtonClicked();
    void onEscapeBossButtonClicked() override;

    // The jumps, in LevelContextJump.cpp
    void switchToJumpSectorState();
    engine::Routine JumpSector();
    void bountyRushToNextBoss();
    void RushThroughSectors();
    void trackUASectorProgression();
    /// Also at a level's start: the player may have signed in after having come far.
    void updateLeaderboard();
    engine::Routine LeapToNextDimension();

    engine::Ref<engine::Animation> ShipLost;  // the words for the dark in which the next ship comes

    bool oneTimePreventBossAutoTrigger = false;  // he had won when the player left
    bool autoTriggerLevelEnemies = true;
    bool autoEscapeMode = true;
    bool autoCloseRewards = true;
    bool lastBossFailed = false;
    bool delayBossSpawn = false;
    bool delayBossReward = false;
    bool delaySectorJump = false;
    std::shared_ptr<PremiumRewardConfig> delayedRewardConfig;
    bool isChangingPhase = false;  // a boss is being introduced, or a jump runs: scripts can't start another
};

}  // namespace velmora
