#pragma once

// A script and how often it runs. For example, the wave "six wasps, one every half second, along this curve"
// is a StateMachine with the script of one wasp, a RepeatCount of 6 and a RepeatDelay of 0.5. Each of these
// copies is a MiniStateMachine.

#include "core/ISanityCheck.h"
#include "core/pools/Prefetchable.h"
#include "core/time/TimeManager.h"
#include "script/MiniStateMachine.h"
#include "script/StateCmdList.h"

namespace velmora::statemachine {

class StateMachine : public engine::Component,
                     public IPoolingAware,
                     public IHasWeakReference,
                     public ISanityCheck {
public:
    void Fields(engine::FieldList& f) {
        f(FIELDS(TimeSource, Repeat, RepeatCount, RepeatDelay, CommandList));
    }

    /// All copies have ended.
    engine::Event<StateMachine&> Completed;

    /// Starts all copies at once; each but the first begins with a wait.
    void Activate();
    void OverrideRepeatCount(int count) { overrideRepeatCount = count; }
    /// The number of copies if the script spawns something; otherwise 0.
    int EnemyCount() const;

    /// dps: the boss's damage per second, divided equally among the copies.
    void SetBossGroup(bool isBoss, double dps);
    void SetEliteBoss(bool elite) { isEliteBoss = elite; }
    /// The damage that the first living boss among the copies has taken so far, including that of shots which
    /// are still flying at it; 0 without a boss.
    double GetBossDamage() const;
    void SetBossDamage(double damage);
    void MakeInvincible(bool invincible);
    void Kill();

    bool Paused() const { return paused; }
    void SetPauseMode(bool pause) { paused = pause; }

    std::vector<AnyWeakReference> GetWeakReferences() const override {
        return CommandList.GetWeakReferences();
    }
    void CheckLines(engine::Faults& faults) const override { CommandList.CheckLines(faults); }
    void OnUpdate() override;
    void Check(std::vector<std::string>& complaints) const override;
    void onObjectReleased(engine::Object&) override {}
    void Reset() override;

    TimeManager::TimeManagerSources TimeSource{};
    bool Repeat = false;
    int32_t RepeatCount = 0;
    float RepeatDelay = 0;  // seconds from one copy to the next
    StateCmdList CommandList;

private:
    /// The names of the guns that the script activates.
    std::set<std::string> ArmedWeapons() const;
    int getRepeatCount() const;
    std::shared_ptr<MiniStateMachine> MakeCopy(int index, int count) const;
    void onCommandCompleted(MiniStateMachine& copy);

    int overrideRepeatCount = -1;
    std::vector<std::shared_ptr<MiniStateMachine>> stateMachines;  // the copies
    int completedMiniStateMachiens = 0;
    bool isBossGroup = false;
    bool isEliteBoss = false;
    double bossDPS = 0;
    bool paused = false;
    bool wasKilled = false;
};

}  // namespace velmora::statemachine
