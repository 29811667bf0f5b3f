#pragma once

// The fight against one boss of a timed event, in a scene of its own. It is the same fight as in a sector,
// but the boss keeps the damage of earlier fights, each try costs energy, and afterwards the player returns
// to the event's map, won or lost:
//
//     Init - BossIntro - BossFight - BossWon
//                        BossFight - BossLethalDamage - BossFight ...
//                        BossFight - BossLost
//
// Damage, energy and the daily use of a friend's ship are booked in one transaction at the fight's end. A
// fight that never ends, since the player quit or restored a savegame, costs nothing.

#include "core/config/events/EventConfig.h"
#include "core/scene/OnlyOne.h"
#include "level/FightContext.h"
#include "online/friends/SearchUserEntry.h"
#include "script/StateMachineContext.h"

namespace velmora::transaction {
class EventBossDestroyedTransaction_v5;
class EventFight;
}  // namespace velmora::transaction

namespace velmora {

/// The fight's states, also called EventLevelContext::ContextState.
enum class EventLevelState : int32_t {
    Init,
    BossIntro,
    BossFight,
    BossLethalDamage,
    BossWon,
    BossLost,
    PlayerDied,
};

class EventLevelContext
    : public OnlyOne<EventLevelContext, FightWithStates<EventLevelState>, statemachine::EventBossFight> {
public:
    int GetEventBossSector() const override;

    /// Calculates the reward for the event's current boss, both as it is shown and as it is booked.
    static void calculateBossReward(const EventConfig& event, PremiumRewardConfig& shown,
                                    transaction::EventBossDestroyedTransaction_v5& booked);

    /// Gives the player's ship the parts, colours, upgrades, abilities and boosts of a friend, until this
    /// scene ends.
    static void FlyShipOf(const SearchUserEntry& pilot);

    /// The boss may always fire: the limit for damage applies only to the enemies of a sector.
    bool IsDamageAllowedForGroup(double) const override { return state == ContextState::BossFight; }
    std::optional<LevelState> SectorState() const override { return std::nullopt; }

    void OnStart() override;
    void OnDestroy() override;

private:
    bool IsAllowed(ContextState from, ContextState to) const override;
    LifecycleState HomeState() const override { return LifecycleState::BossDimension; }
    engine::Routine Fight() override;
    void onCommandGroupCompleted() override;
    /// Never expected: onBeforeLethalDamage prevents the ship's death. No transition to PlayerDied is
    /// allowed, so this only logs an error, and the fight goes on.
    void onPlayerDied(Destructible&) override { switchState(ContextState::PlayerDied); }

    // The boss escapes
    void GiveUpBoss() override { switchToBossLostState(); }
    void onEscapeBossButtonClicked() override;
    void switchToBossLostState();
    engine::Routine LeaveLostFight();

    // The boss is beaten
    void switchToBossWonState();
    engine::Routine ShowBossReward(std::shared_ptr<PremiumRewardConfig> rewards);

    void PayFor(transaction::EventFight& fight) const;
    engine::Routine EndLevel();

    std::string eventId;
    std::shared_ptr<EventConfig> event;
    engine::DateTime startTime, localStartTime;
    std::string friendConfigurationId;  // the friend whose ship is used; empty: the player's own
};

}  // namespace velmora
