#pragma once

// A script and what it is played for: the wave "six wasps, one every half second, along this curve" is a
// StateMachine with the way of one wasp and six copies of it. Each copy is a run of its own.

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
        f("TimeSource", TimeSource);
        f("Repeat", Repeat);
        f("RepeatCount", RepeatCount);
        f("RepeatDelay", RepeatDelay);
        f("CommandList", CommandList);
    }

    /// All copies are over.
    engine::Event<StateMachine&> Completed;

    /// Starts all copies at once; each but the first begins with a wait.
    void Activate();
    void OverrideRepeatCount(int count) { overrideRepeatCount = count; }
    /// Each copy of a script that spawns counts as one enemy.
    int EnemyCount() const;

    /// The copies share the damage a second that a boss does.
    void SetBossGroup(bool isBoss, double dps);
    void SetEliteBoss(bool elite) { isEliteBoss = elite; }
    /// What the first living boss of these copies has taken so far; 0 without one.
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
    /// Guns that the script switches on by name.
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
