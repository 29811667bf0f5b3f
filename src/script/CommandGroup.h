#pragma once

// One authored piece of a flight: a wave of enemies, a boss, a chest that flies by, a lesson of the tutorial.
// It stands on the root of its template and says what the group is for and when it may be chosen; the
// StateMachines on its object and below do what happens. It is over when all of them are.

#include "core/ISanityCheck.h"
#include "core/conditions/GameConditionList.h"
#include "core/pools/Prefetchable.h"

namespace velmora::statemachine {

class StateMachine;

/// A group that may follow another one.
struct CommandGroupWithCondition {
    GameConditionList Conditions;
    std::shared_ptr<engine::Template> NextGroup;

    void Fields(auto& f) { f("Conditions", Conditions), f("NextGroup", NextGroup); }
    bool ConditionMatched() const { return Conditions.Evaluate(); }
};

class CommandGroup : public engine::Component,
                     public IPoolingAware,
                     public IHasWeakReference,
                     public ISanityCheck {
public:
    enum class CommandGroupType : int32_t {
        Default = 0,
        Boss = 1,
        Tutorial = 2,
        Blocked = 3,
        GoldChest = 4,
        SilverChest = 5,
        EliteBoss = 6
    };

    void Fields(engine::FieldList& f) {
        f("Type", Type);
        f("Conditions", Conditions);
        f("NextGroups", NextGroups);
    }

    engine::Event<CommandGroup&> Completed;

    void Activate();
    /// Before it is activated: it spawns no more enemies than that.
    void ReduceEnemyCount(int count);
    /// The first follower whose conditions hold; none when there is none.
    std::shared_ptr<engine::Template> GetNextGroup() const;

    /// The tutorial keys by which a lesson knows that it was given: it sets them, and its conditions look out
    /// for them. Without one it would begin again and again.
    std::vector<std::string> LessonKeys() const;

    double GetBossDamage() const;
    void SetBossDamage(double damage);
    void MakeInvincible(bool invincible);
    void SetPauseMode(bool paused);
    /// Ends all scripts. The group is over when the last of its ships has faded out.
    void Kill();

    /// Also of a template. All of them must be loaded before the group starts.
    std::vector<AnyWeakReference> GetWeakReferences() const override;
    void Check(std::vector<std::string>& complaints) const override;
    void OnCreate() override;
    void onObjectReleased(engine::Object&) override {}
    void Reset() override { completedStateMachineCount = 0; }

    CommandGroupType Type = CommandGroupType::Default;
    GameConditionList Conditions;
    std::vector<CommandGroupWithCondition> NextGroups;

private:
    bool IsBoss() const { return Type == CommandGroupType::Boss || Type == CommandGroupType::EliteBoss; }
    int EnemyCount() const;
    void onStateMachineCompleted(StateMachine& stateMachine);

    int completedStateMachineCount = 0;
    std::vector<engine::Ref<StateMachine>> stateMachines;
};

}  // namespace velmora::statemachine
