#pragma once

// Runs one group at a time for its owner: the sector's level, the fight against an event's boss, the flying
// chests. It loads the group's assets, waits until the pools are filled, starts the group, and destroys it
// when it has ended. If the handler is destroyed first, the group still runs to its end.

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

    /// The group has ended by itself. Not raised after KillActiveGroup. The listener may activate the next
    /// group or destroy the handler.
    engine::Event<CommandGroupHandler&> GroupCompleted;

    /// Refused, with a warning in the log, while another group is active. Never starts the group within this
    /// call. reducedCount limits the number of enemies; -1 spawns all. Calls back when the group has started.
    void ActivateGroup(std::shared_ptr<engine::Template> group, int reducedCount = -1,
                       engine::Callback<> callback = {});
    void ActivateGroup(const WeakCommandGroupReference& group, int reducedCount = -1,
                       engine::Callback<> callback = {});
    /// Calls back once the group is gone: after its ships have faded out, or in the next frame when there is
    /// no group. A second call replaces the first, whose callback is then never called.
    void KillActiveGroup(engine::Callback<> callback = {});

    void MakeInvincible(bool invincible);
    double GetBossDamage() const { return currentGroup ? currentGroup->GetBossDamage() : 0; }
    void SetBossDamage(double damage);
    void SetPauseMode(bool paused);

    HandlerState State() const { return state; }
    /// Null until the group has started.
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
    uint32_t referenceLoads = 0;  // counts loads; one with an older number was cancelled
};

}  // namespace velmora::statemachine
