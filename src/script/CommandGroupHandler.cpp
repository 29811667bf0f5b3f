/*
 * Takes a group through its states by callbacks: ActivateGroup requests the assets, CreateGroup
 * instantiates the template, StartGroup activates it once the pools are filled, and
 * OnGroupCompleted clears up. A kill can arrive between these steps, so CreateGroup, StartGroup
 * and OnGroupCompleted check for Killing and hand over to FinishKill. Callbacks and events come
 * last in these methods, because a listener may start another group or destroy the handler.
 */
#include "script/CommandGroupHandler.h"

#include <utility>

#include "core/assets/AssetCache.h"
#include "core/time/TimeManager.h"
#include "engine/Log.h"
#include "script/CommandGroupHelper.h"

namespace velmora::statemachine {

using engine::Callback;
using engine::Template;

namespace {

void DestroyGroup(CommandGroup& group) { group.Owner().Destroy(); }

}  // namespace

CommandGroupHandler::~CommandGroupHandler() {
    // A free function needs no handler, so a group that outlives this one is still destroyed at
    // its end.
    if (currentGroup) currentGroup->Completed += Callback<CommandGroup&>::Of<&DestroyGroup>();
}

// ---- the start ----

void CommandGroupHandler::ActivateGroup(std::shared_ptr<Template> group, int reducedCount,
                                        Callback<> callback) {
    const auto* source = group ? group->Get<CommandGroup>() : nullptr;
    if (!source) return engine::LogError("There is no such command group.", group ? group->Path() : "");
    if (state != HandlerState::NoGroupActive)
        return engine::LogWarning("Trying to Actviate Group " + group->Root().Name() + "(" +
                                  std::string(engine::EnumName(source->Type)) +
                                  ") while state is: " + std::string(engine::EnumName(state)));
    // Set before the load, so that another ActivateGroup is refused meanwhile. The copy of the
    // shared pointer in the callback keeps the template alive until CreateGroup.
    state = HandlerState::PrefetchingGroup;
    const std::vector<AnyWeakReference> needed = source->GetWeakReferences();
    AssetCache::Instance().Ensure(
        needed, Callback<>::Do(this, [=, this] { CreateGroup(*group, reducedCount, callback); }));
}

void CommandGroupHandler::ActivateGroup(const WeakCommandGroupReference& group, int reducedCount,
                                        Callback<> callback) {
    if (state != HandlerState::NoGroupActive)
        return engine::LogWarning("Trying to Actviate Group reference " + group.Path() +
                                  " while state is: " + std::string(engine::EnumName(state)));
    // The state stays NoGroupActive while the template itself loads, so a newer request or a kill
    // cancels this one by its number: if a second call raises referenceLoads from 1 to 2, load 1
    // does nothing when it arrives.
    const uint32_t load = ++referenceLoads;
    AssetCache::Instance().Ensure(group, Callback<>::Do(this, [=, this] {
                                      if (load == referenceLoads)
                                          ActivateGroup(AssetCache::Instance().GetObject(group), reducedCount,
                                                        callback);
                                  }));
}

void CommandGroupHandler::CreateGroup(const Template& group, int reducedCount, const Callback<>& callback) {
    if (state == HandlerState::Killing) return FinishKill();
    // The pools may be filled after the handler is gone. The reference is then null, and the new
    // group, which nobody would run, is destroyed.
    const engine::Ref<CommandGroupHandler> handler(this);
    CommandGroupHelper::InstantiateGroup(group, Callback<CommandGroup&>::Do([=](CommandGroup& made) {
                                             handler ? handler->StartGroup(made, reducedCount, callback)
                                                     : DestroyGroup(made);
                                         }));
}

void CommandGroupHandler::StartGroup(CommandGroup& group, int reducedCount, const Callback<>& callback) {
    // Must come before the check, so that FinishKill finds the new group and destroys it.
    currentGroup = &group;
    if (state == HandlerState::Killing) return FinishKill();
    state = HandlerState::GroupActive;
    group.Completed.Add<&CommandGroupHandler::OnGroupCompleted>(this);
    if (reducedCount >= 0) group.ReduceEnemyCount(reducedCount);
    const std::optional<bool> invincible = std::exchange(invincibleOnceStarted, {});
    group.Activate();
    // Activate may have ended the group and destroyed this handler.
    if (invincible && !group.IsDestroyed()) group.MakeInvincible(*invincible);
    callback();
}

// ---- the end ----

void CommandGroupHandler::OnGroupCompleted(CommandGroup& group) {
    if (currentGroup != &group)
        return engine::LogWarning("Got completion event from wrong command group: Expected: " +
                                  (currentGroup ? currentGroup->Owner().Name() : "") +
                                  "  Got: " + group.Owner().Name());
    if (state == HandlerState::Killing) return FinishKill();
    // The handler must be idle before the event, or an ActivateGroup from the listener would be
    // refused.
    currentGroup = nullptr;
    state = HandlerState::NoGroupActive;
    DestroyGroup(group);
    GroupCompleted(*this);
}

void CommandGroupHandler::KillActiveGroup(Callback<> callback) {
    if (state == HandlerState::NoGroupActive) {
        ++referenceLoads;
        return TimeManager::Instance().OnNextFrame(std::move(callback));
    }
    killCallback = std::move(callback);
    // While prefetching, CreateGroup or StartGroup will finish the kill; if a kill is already
    // under way, it finishes with the new callback.
    if (std::exchange(state, HandlerState::Killing) != HandlerState::GroupActive) return;
    // If the group was destroyed from elsewhere, no completion will come, so the kill finishes at
    // once.
    currentGroup ? currentGroup->Kill() : FinishKill();
}

void CommandGroupHandler::FinishKill() {
    if (currentGroup) DestroyGroup(*currentGroup);
    currentGroup = nullptr;
    invincibleOnceStarted.reset();
    state = HandlerState::NoGroupActive;
    // The callback leaves the member before it runs, so it can start another group and kill that
    // with a callback of its own.
    std::exchange(killCallback, {})();
}

// ---- while it runs ----

void CommandGroupHandler::MakeInvincible(bool invincible) {
    // A group that is still being prefetched gets the last value after its start; in the other
    // states without a group the call has no effect.
    if (currentGroup)
        currentGroup->MakeInvincible(invincible);
    else if (state == HandlerState::PrefetchingGroup)
        invincibleOnceStarted = invincible;
}

void CommandGroupHandler::SetBossDamage(double damage) {
    if (currentGroup) currentGroup->SetBossDamage(damage);
}

void CommandGroupHandler::SetPauseMode(bool paused) {
    if (currentGroup) currentGroup->SetPauseMode(paused);
}

}  // namespace velmora::statemachine
