#pragma once

// Plays one group at a time for its owner: the sector's level, the fight against an event's boss, the flying
// chests. It loads what the group needs, waits until the pools are ready, starts it, and takes it away when
// it is over. A handler that ends while its group still runs lets it run out.

#include <optional>
#include <string>

#include "core/assets/WeakReference.h"
#include "script/CommandGroup.h"

namespace velmora::statemachine {

class CommandGroupHandler : public engine::Living {
public:
    enum class HandlerState : int32_t { NoGroupActive, PrefetchingGroup, GroupActive, Killing };

    CommandGroupHandler() = default;
    CommandGroupHandler(const CommandGroupHandler&) = delete;
    CommandGroupHandler& operator=(const CommandGroupHandler&) = delete;
    ~CommandGroupHandler() override;

    /// The group has ended by itself. Nobody hears this of one that was killed. The handler is free for the
    /// next group, and its owner may drop it.
    engine::Event<CommandGroupHandler&> GroupCompleted;

    /// Refused, with a warning, unless the handler is free. Never starts the group within this call. It
    /// spawns no more than so many enemies; -1 takes all. The callback comes once the group has started.
    void ActivateGroup(std::shared_ptr<engine::Template> group, int reducedCount = -1,
                       engine::Callback<> callback = {});
    void ActivateGroup(const WeakCommandGroupReference& group, int reducedCount = -1,
                       engine::Callback<> callback = {});
    /// Calls back once the group is gone: after its ships have faded out, or in the next frame when there is
    /// none. A second call takes the place of the first, whose callback is then never called.
    void KillActiveGroup(engine::Callback<> callback = {});

    void MakeInvincible(bool invincible);
    double GetBossDamage() const { return currentGroup ? currentGroup->GetBossDamage() : 0; }
    void SetBossDamage(double damage);
    void SetPauseMode(bool paused);

    HandlerState State() const { return state; }
    /// None until it has started.
    CommandGroup* CurrentGroup() const { return currentGroup.Get(); }

private:
    void CreateGroup(const engine::Template& group, int reducedCount, const engine::Callback<>& callback);
    void StartGroup(CommandGroup& group, int reducedCount, const engine::Callback<>& callback);
    void OnGroupCompleted(CommandGroup& group);
    void FinishKill();

    HandlerState state = HandlerState::NoGroupActive;
    engine::Ref<CommandGroup> currentGroup;
    engine::Callback<> killCallback;
    std::optional<bool> invincibleOnceStarted;
    uint32_t referenceLoads = 0;  // a load whose number is no longer this one was given up
};

}  // namespace velmora::statemachine
