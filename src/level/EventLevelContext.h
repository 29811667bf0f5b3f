#pragma once

// The fight against one boss of a timed event, in a scene of its own. It is the same fight as in a sector;
// but the boss keeps the damage of earlier fights, energy pays for each try, and the way leads home to the
// event's map, won or lost:
//
//     Init - BossIntro - BossFight - BossWon
//                        BossFight - BossLethalDamage - BossFight ...
//                        BossFight - BossLost
//
// Damage, energy and the day's flight with a friend's ship are booked together, at the fight's end. One that
// never ends, since the player left the game or their game is restored, costs nothing.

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

/// `EventLevelContext::ContextState` is this one.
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
    /// The boss is as strong as the one of that sector.
    int GetEventBossSector() const;
    int Sector() const override { return GetEventBossSector(); }

    /// What the boss at the player's progress brings, as it is shown and as it is booked.
    static void calculateBossReward(const EventConfig& event, PremiumRewardConfig& shown,
                                    transaction::EventBossDestroyedTransaction_v5& booked);

    /// With that player's parts, colours, levels, abilities and boosts, until the next fight begins.
    static void FlyShipOf(const SearchUserEntry& pilot);

    /// He may fire as he likes.
    bool IsDamageAllowedForGroup(double) const override { return state == ContextState::BossFight; }
    std::optional<LevelState> SectorState() const override { return std::nullopt; }

    void OnStart() override;
    void OnDestroy() override;

private:
    bool IsAllowed(ContextState from, ContextState to) const override;
    LifecycleState HomeState() const override { return LifecycleState::BossDimension; }
    engine::Routine Fight() override;
    void onCommandGroupCompleted() override;
    /// Lethal hits are caught before, so no way leads to this state: the log tells of it, and the fight goes
    /// on.
    void onPlayerDied(Destructible&) override { switchState(ContextState::PlayerDied); }

    // He got away
    void GiveUpBoss() override { switchToBossLostState(); }
    void onEscapeBossButtonClicked() override;
    void switchToBossLostState();
    engine::Routine LeaveLostFight();

    // He is beaten
    void switchToBossWonState();
    engine::Routine ShowBossReward(std::shared_ptr<PremiumRewardConfig> rewards);

    void PayFor(transaction::EventFight& fight) const;
    engine::Routine EndLevel();

    std::string eventId;
    std::shared_ptr<EventConfig> event;
    engine::DateTime startTime, localStartTime;
    std::string friendConfigurationId;  // who was asked for a ship; empty for the player's own
};

}  // namespace velmora
