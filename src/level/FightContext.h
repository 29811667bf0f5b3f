#pragma once

// The base of both kinds of fight, through sectors and against an event's boss: the player's ship, the
// current group of enemies, the limit for their damage, the boss's entrance, and the offer of a repair when
// a boss would destroy the ship. The subclasses decide what comes before and after.

#include "combat/FireGate.h"
#include "core/GameStates.h"
#include "core/conditions/ConditionWorld.h"
#include "engine/EnumNames.h"
#include "engine/Log.h"
#include "level/DPSCounter.h"
#include "script/CommandGroupHandler.h"
#include "ui/PremiumRewardConfig.h"

namespace velmora {

class Destructible;
class InGameTransitionManager;
class PlayerShip;

class FightContext : public engine::Component, public FireGate, public LevelWorld {
public:
    velmora::PlayerShip* PlayerShip() const { return playerShip.Get(); }
    statemachine::CommandGroupHandler& CommandGroupHandler() { return commandGroupHandler; }
    void ResetRepairsUsed() { repairsUsed = 0; }

    // FireGate
    void CommitDamage(double damage) override { dpsCounter.CommitDamage(damage); }

    // LevelWorld
    int32_t RepairsUsed() const override { return repairsUsed; }
    std::string AbilityInSlot(int32_t slot) const override;

    void OnCreate() override;
    void OnUpdate() override;

protected:
    using HandlerState = statemachine::CommandGroupHandler::HandlerState;

    // What the subclasses decide

    /// Whether transitions and rewards are shown in their short versions.
    virtual bool fastMode() const { return false; }
    /// From the boss fight to the offer of a repair, and back. False when the level is in another state by
    /// now.
    virtual bool EnterLethalDamage() = 0;
    virtual bool ReturnToBossFight() = 0;
    /// The player has declined the repair.
    virtual void GiveUpBoss() = 0;
    virtual void onCommandGroupCompleted() = 0;
    virtual void onPlayerDied(Destructible&) = 0;
    virtual void onEscapeBossButtonClicked() = 0;
    virtual void onBountyRushChanged();
    /// The lifecycle state in which this level runs. Any other means that it is being left or interrupted.
    virtual LifecycleState HomeState() const = 0;
    bool IsLeaving() const;
    /// The level's own sequence. Starts when the ship exists and the screen has faded in.
    virtual engine::Routine Fight() = 0;

    // The start of the fight
    static void ForgetFriendsShip();
    /// Resets everything that the last fight has changed, in this level or another, and starts the routine
    /// that leads to Fight.
    void BeginAnew();

    // The ship and the field
    void ensurePlayerShip();
    void destroyPlayerShip();
    void SetInvincible(bool on);
    /// After a group: repairs the ship and makes it invincible until the next group has started.
    void HealShip();
    /// Whether no group is fighting, loading or fading out.
    bool IsFieldClear() const { return commandGroupHandler.State() == HandlerState::NoGroupActive; }
    /// Ends the current group and waits until its enemies have faded out.
    engine::Routine ClearField();

    // The boss
    engine::Routine AnnounceBoss();
    /// Starts the actual fight against a boss as strong as that sector's: ends the ship's invincibility and
    /// shows the button to escape.
    void OpenFire(int sector);
    /// Makes the boss and the ship invincible.
    void MakeAllInvincible();
    void LetBossEscape();
    /// After a victory or a defeat. Reduces the count of a bounty rush.
    static void EndBossFight();
    /// Shows the rewards and waits until the player has taken them.
    engine::Routine ShowRewards(std::shared_ptr<PremiumRewardConfig> rewards);

    // Cutscenes and menus
    static void StartCutscene();
    static void EndCutscene();
    /// Closes all menus and lets time pass again, in case one of them had paused the game.
    static void CloseMenus();
    /// A transition that also exists in a short version.
    using Transition = void (InGameTransitionManager::*)(bool fastMode, engine::Callback<> callback);
    engine::Routine Play(Transition transition);

    statemachine::CommandGroupHandler commandGroupHandler;
    engine::Ref<velmora::PlayerShip> playerShip;
    util::DPSCounter dpsCounter;
    int repairsUsed = 0;

private:
    engine::Routine Begin();
    static void ClearBossButtons();
    void onBeforeLethalDamage();
    engine::Routine AskForRepair();
    void GoOnAfterRepair();
};

/// Adds a state machine: the level's current phase is its state, and only transitions that IsAllowed accepts
/// are made.
template <class States>
class FightWithStates : public FightContext {
public:
    using ContextState = States;
    ContextState State() const { return state; }
    engine::Event<ContextState> StateChanged;

protected:
    virtual bool IsAllowed(ContextState from, ContextState to) const = 0;
    /// Returns false, with an error in the log, when the transition isn't allowed. Switching to the current
    /// state is always allowed, and doesn't raise StateChanged.
    bool switchState(ContextState next) {
        if (next == state) return true;
        if (!IsAllowed(state, next)) {
            engine::LogError('[' + std::string(Class().name) + "] Not allowed transition from " +
                             std::string(engine::EnumName(state)) + " to " +
                             std::string(engine::EnumName(next)));
            return false;
        }
        state = next;
        StateChanged(next);
        return true;
    }
    bool BeginBossFight(int sector) {
        EndCutscene();
        if (!switchState(ContextState::BossFight)) return false;
        OpenFire(sector);
        return true;
    }
    bool EnterLethalDamage() override {
        return state == ContextState::BossFight && switchState(ContextState::BossLethalDamage);
    }
    bool ReturnToBossFight() override { return switchState(ContextState::BossFight); }

    ContextState state = ContextState::Init;
};

}  // namespace velmora
