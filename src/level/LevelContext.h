#pragma once

// Controls the fight through a sector: waves of enemies, the boss, the jump to the next sector, the ship's
// death, and the jump to another dimension. The current phase is the level's state. IsAllowed lists all
// transitions; these are the usual ones:
//
//     Init - IdleLoot - PromoPopup - Achievements - LevelEnemies - JumpSector - LevelEnemies ...
//                                                   LevelEnemies - PlayerDied - LevelEnemies
//                                                   LevelEnemies - BossIntro - BossFight
//     BossFight - BossWon - JumpSector, or BossLost, or BossEscaped, or BossLethalDamage - ...
//
// Each phase is a coroutine. One that waits has to check the state afterwards, and stops if it has changed.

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
    // What happens without the player
    void EnableAutoTriggerLevelEnemies();
    void DisableAutoTriggerLevelEnemies() { autoTriggerLevelEnemies = false; }
    /// Whether the offer of a repair is declined after a while.
    bool AutoEscapeMode() const { return autoEscapeMode; }
    void SetAutoEscapeMode(bool on) { autoEscapeMode = on; }
    /// Whether a boss's rewards are taken after a while.
    bool AutoCloseRewards() const { return autoCloseRewards; }
    void SetAutoCloseRewards(bool on) { autoCloseRewards = on; }
    /// Whether the last boss fight since the scene's start was lost. The boss then waits until the player
    /// taps its button, except in hyper drive and in a bounty rush.
    bool LastBossFailed() const { return lastBossFailed; }

    // For scripts, which can delay a phase until they have shown their messages
    void DelayBossSpawn() { delayBossSpawn = true; }
    void ResumeBossSpawn();
    void DelayBossReward() { delayBossReward = true; }
    void ResumeBossReward();
    void DelaySectorJump() { delaySectorJump = true; }
    void ResumeSectorJump();
    void SwitchToBossIntroState() { switchToBossIntroState(); }
    void TriggerGroup(const std::shared_ptr<engine::Template>& group);

    /// Jumps to the next dimension. darkMatter is the amount that the menu has promised, and is only shown;
    /// missileStorms is the number of hyper drives of two minutes each that come with it. False when the jump
    /// couldn't be booked: then the fight goes on.
    bool Ascent(double darkMatter, int missileStorms);

    // FireGate
    bool IsDamageAllowedForGroup(double damage) const override;

    // LevelWorld
    std::optional<LevelState> SectorState() const override { return state; }

    void Fields(engine::FieldList& f) { f(FIELDS(ShipLost)); }
    void OnStart() override;
    void OnUpdate() override;

private:
    using Group = std::shared_ptr<engine::Template>;

    bool IsAllowed(ContextState from, ContextState to) const override;
    bool fastMode() const override;

    // The start of the fight, in LevelContext.cpp
    LifecycleState HomeState() const override { return LifecycleState::Level; }
    engine::Routine Fight() override;
    engine::Routine ShowRewardsOfLastScene();
    engine::Routine ShowPromotion();
    engine::Routine AnnounceAchievements();
    /// Opens the event's map again if the player comes from a fight against its boss.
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
    /// Also called at a level's start, since the player may have signed in only after reaching the sector.
    void updateLeaderboard();
    engine::Routine JumpToNextDimension();

    engine::Ref<engine::Animation> ShipLost;  // the text on the dark screen while the ship is replaced

    bool oneTimePreventBossAutoTrigger = false;  // sector cleared before the start: the boss waits for a tap
    bool autoTriggerLevelEnemies = true;
    bool autoEscapeMode = true;
    bool autoCloseRewards = true;
    bool lastBossFailed = false;
    bool delayBossSpawn = false;
    bool delayBossReward = false;
    bool delaySectorJump = false;
    std::shared_ptr<PremiumRewardConfig> delayedRewardConfig;
    bool isChangingPhase = false;  // during a boss's intro or a jump: scripts can't start a second
};

}  // namespace velmora
