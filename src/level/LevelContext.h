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

#include "combat/FireGate.h"
#include "combat/ship/PlayerShip.h"
#include "core/GameStates.h"
#include "core/conditions/ConditionWorld.h"
#include "level/DPSCounter.h"
#include "script/CommandGroupHandler.h"
#include "ui/PremiumRewardConfig.h"

namespace velmora::transaction {
class CompleteSectorTransaction_v2;
}

namespace velmora {

class InGameTransitionManager;

class LevelContext : public engine::Component, public FireGate, public LevelWorld {
public:
    using ContextState = LevelState;

    /// None outside of sectors.
    static LevelContext* Instance() { return instance.Get(); }

    ContextState CurrentState() const { return state; }
    engine::Event<ContextState> StateChanged;
    velmora::PlayerShip* PlayerShip() const { return playerShip.Get(); }
    statemachine::CommandGroupHandler& CommandGroupHandler() { return commandGroupHandler; }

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
    int RepairsUsed() const { return repairsUsed; }
    void ResetRepairsUsed() { repairsUsed = 0; }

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
    void CommitDamage(double damage) override { dpsCounter.CommitDamage(damage); }

    // LevelWorld
    std::optional<LevelState> State() const override { return state; }
    int32_t BossRepairs() const override { return repairsUsed; }
    std::string AbilityInSlot(int32_t slot) const override;

    void OnCreate() override;
    void OnStart() override;
    void OnUpdate() override;

private:
    using Group = std::shared_ptr<engine::Template>;
    using HandlerState = statemachine::CommandGroupHandler::HandlerState;

    bool switchState(ContextState next);
    /// Boosts and transitions take their short forms.
    bool fastMode() const;
    void StartCutscene();
    void EndCutscene();
    /// Also those that stop the game.
    void CloseMenus();
    /// One that comes in a short form, too.
    using Transition = void (InGameTransitionManager::*)(bool fastMode, engine::Callback<> callback);
    engine::Routine Play(Transition transition);

    // The way into the fight, in LevelContext.cpp
    engine::Routine Begin();
    void ForgetFriendsShip();
    engine::Routine ShowRewardsOfLastScene();
    engine::Routine ShowPromotion();
    engine::Routine AnnounceAchievements();

    // The sector, in LevelContext.cpp
    void switchLevelEnemyState();
    void onCommandGroupCompleted();
    engine::Routine FightNextGroup();
    /// No group fights, loads or fades away.
    bool IsFieldClear() const { return commandGroupHandler.State() == HandlerState::NoGroupActive; }
    /// Ends the running group; its enemies fade out.
    engine::Routine ClearField();
    void OnGroupCompleted(statemachine::CommandGroupHandler&) { onCommandGroupCompleted(); }
    void onPlayerDied(Destructible&);
    engine::Routine ReplaceShip();
    void ensurePlayerShip();
    void destroyPlayerShip();
    void SetInvincible(bool on);
    void onHyperDriveChanged();
    void onBountyRushChanged();
    engine::Routine StartRush();
    void UpdateRushBoost();

    // The boss, in LevelContextBoss.cpp
    void switchToBossIntroState();
    engine::Routine IntroduceBoss();
    void onBeforeLethalDamage();
    engine::Routine AskForRepair();
    void GoOnAfterRepair();
    void switchToBossWonState();
    void calculateBossReward(PremiumRewardConfig& shown, transaction::CompleteSectorTransaction_v2& booked);
    engine::Routine ShowBossReward(std::shared_ptr<PremiumRewardConfig> rewards);
    void LoseBoss(ContextState how);
    engine::Routine LeaveBossFight();
    void onFightBossButtonClicked();
    void onEscapeBossButtonClicked();

    // The jumps, in LevelContextJump.cpp
    void switchToJumpSectorState();
    engine::Routine JumpSector();
    void bountyRushToNextBoss();
    void RushThroughSectors();
    void trackUASectorProgression();
    engine::Routine LeapToNextDimension();

    ContextState state = ContextState::Init;
    statemachine::CommandGroupHandler commandGroupHandler;
    engine::Ref<velmora::PlayerShip> playerShip;
    util::DPSCounter dpsCounter;
    int repairsUsed = 0;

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

    static inline engine::Ref<LevelContext> instance;
};

}  // namespace velmora
