#pragma once

// What every fight of the player's ship has, whether it leads through sectors or against an event's boss: the
// ship, the group of enemies that flies against it, how much these may fire, the boss's entrance, and the
// question for a repair when the ship breaks apart. What comes before and after, each kind of level knows.

#include "combat/FireGate.h"
#include "combat/ship/PlayerShip.h"
#include "core/GameStates.h"
#include "core/conditions/ConditionWorld.h"
#include "engine/EnumNames.h"
#include "engine/Log.h"
#include "level/DPSCounter.h"
#include "script/CommandGroupHandler.h"
#include "ui/PremiumRewardConfig.h"

namespace velmora {

class InGameTransitionManager;

class FightContext : public engine::Component, public FireGate, public LevelWorld {
public:
    velmora::PlayerShip* PlayerShip() const { return playerShip.Get(); }
    statemachine::CommandGroupHandler& CommandGroupHandler() { return commandGroupHandler; }
    int RepairsUsed() const { return repairsUsed; }
    void ResetRepairsUsed() { repairsUsed = 0; }

    // FireGate
    void CommitDamage(double damage) override { dpsCounter.CommitDamage(damage); }

    // LevelWorld
    int32_t BossRepairs() const override { return repairsUsed; }
    std::string AbilityInSlot(int32_t slot) const override;

    void OnCreate() override;
    void OnUpdate() override;

protected:
    using HandlerState = statemachine::CommandGroupHandler::HandlerState;

    // What the kinds of level answer differently

    /// Transitions and rewards take their short forms.
    virtual bool fastMode() const { return false; }
    /// From the boss fight into the question for a repair, and back. False when the level has gone on.
    virtual bool EnterLethalDamage() = 0;
    virtual bool ReturnToBossFight() = 0;
    /// Nobody paid for the repair.
    virtual void GiveUpBoss() = 0;
    virtual void onCommandGroupCompleted() = 0;
    virtual void onPlayerDied(Destructible&) = 0;
    virtual void onEscapeBossButtonClicked() = 0;
    virtual void onBountyRushChanged();
    /// In which the player is here. Any other means that somebody leads them away.
    virtual LifecycleState HomeState() const = 0;
    bool IsLeaving() const;
    /// The ship is there, and the curtain is open.
    virtual engine::Routine Fight() = 0;

    // The way into the fight
    static void ForgetFriendsShip();
    /// Nothing is left of the last fight, wherever that was. Leads to Fight.
    void BeginAnew();

    // The ship and the field
    void ensurePlayerShip();
    void destroyPlayerShip();
    void SetInvincible(bool on);
    /// A group has ended: the ship is repaired, and nothing hurts it until the next one has come.
    void TakeBreath();
    /// No group fights, loads or fades away.
    bool IsFieldClear() const { return commandGroupHandler.State() == HandlerState::NoGroupActive; }
    /// Ends the running group; its enemies fade out.
    engine::Routine ClearField();

    // The boss
    engine::Routine AnnounceBoss();
    /// He is as strong as the one of that sector.
    void OpenFire(int sector);
    /// He and the ship can't hurt each other any more.
    void CeaseFire();
    void LetBossEscape();
    /// Won or lost. A rush has one boss less to go.
    static void EndBossFight();
    /// Until the player has taken them.
    engine::Routine ShowRewards(std::shared_ptr<PremiumRewardConfig> rewards);

    // Around it
    static void StartCutscene();
    static void EndCutscene();
    /// Also those that stop the game.
    static void CloseMenus();
    /// One that comes in a short form, too.
    using Transition = void (InGameTransitionManager::*)(bool fastMode, engine::Callback<> callback);
    engine::Routine Play(Transition transition);

    statemachine::CommandGroupHandler commandGroupHandler;
    engine::Ref<velmora::PlayerShip> playerShip;
    util::DPSCounter dpsCounter;
    int repairsUsed = 0;

private:
    engine::Routine Begin();
    static void ClearBossButtons();
    void OnGroupCompleted(statemachine::CommandGroupHandler&) { onCommandGroupCompleted(); }
    void onBeforeLethalDamage();
    engine::Routine AskForRepair();
    void GoOnAfterRepair();
};

/// What the level is doing is its state, and only ways that are on its map are taken.
template <class States>
class FightWithStates : public FightContext {
public:
    using ContextState = States;
    ContextState State() const { return state; }
    engine::Event<ContextState> StateChanged;

protected:
    virtual bool IsAllowed(ContextState from, ContextState to) const = 0;
    /// To the state that it has already is always allowed, and no news.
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
