#pragma once

// One authored part of a fight: a wave of enemies, a boss, a chest that flies by, a lesson of the tutorial.
// The component is on the root of the group's template and says what the group is for and when it may be
// chosen. The StateMachines on the same object and its children run the scripts. The group has ended when all
// of them have.

#include "core/ISanityCheck.h"
#include "core/conditions/GameConditionList.h"
#include "core/pools/Prefetchable.h"

namespace velmora::statemachine {

class StateMachine;

/// A group that may follow another one.
struct CommandGroupWithCondition {
    GameConditionList Conditions;
    std::shared_ptr<engine::Template> NextGroup;

    void Fields(auto& f) { f(FIELDS(Conditions, NextGroup)); }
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

    void Fields(engine::FieldList& f) { f(FIELDS(Type, Conditions, NextGroups)); }

    engine::Event<CommandGroup&> Completed;

    void Activate();
    /// Limits the number of enemies that the group spawns. Call it before Activate.
    void ReduceEnemyCount(int count);
    /// The first of NextGroups whose conditions hold; null when there is none.
    std::shared_ptr<engine::Template> GetNextGroup() const;

    /// The tutorial keys that the lesson's script sets and that its conditions forbid, so that it starts only
    /// once. Without such a key the lesson would start again and again.
    std::vector<std::string> TutorialKeys() const;

    double GetBossDamage() const;
    void SetBossDamage(double damage);
    void MakeInvincible(bool invincible);
    void SetPauseMode(bool paused);
    /// Ends all scripts. Completed follows when the last of the group's ships has faded out.
    void Kill();

    /// The assets that must be loaded before the group starts. Also works on a template.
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
