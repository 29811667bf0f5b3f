#pragma once

// The state of the application: starting, in a sector, in the hangar, in the background. All changes of state
// are requested here, and only the allowed transitions are made:
//
//     Lifecycle::Instance().switchState(LifecycleState::Hangar);
//
// Most transitions load another scene, by way of "clearScene", which unloads the old scene's assets. What
// happens at the start, at a pause and after it is up to the application's class, which derives from this
// one.

#include <deque>
#include <functional>
#include <string>

#include "core/GameStates.h"
#include "core/scene/SingleComponent.h"

namespace velmora {

class Lifecycle : public SingleComponent<Lifecycle> {
public:
    static constexpr const char* kObjectName = "Lifecycle";
    using LifecycleState = velmora::LifecycleState;

    LifecycleState State() const { return state; }
    /// A transition that isn't allowed is refused, with a line in the log. The new state often begins some
    /// frames later.
    void switchState(LifecycleState newState);

    void SwitchToAdvertismentMode();
    void SwitchBackFromAdvertismentMode();

    /// Moves the bar of the loading screen, if there is one.
    static void UpdateProgressBar(const std::string& text, float progress);

protected:
    virtual void queueBootTransition() { state = LifecycleState::Boot; }
    virtual void queueSuspendedState() { state = LifecycleState::Suspended; }
    virtual void queueResumeTransition(bool goToAdvertisment);
    /// Back to the state in which the player left.
    void ReturnFromPause();

    /// Starts the accepted transitions that are still queued. Called before a pause: otherwise the game would
    /// resume with the old state in the new scene.
    void BeginAcceptedTransitions();

    LifecycleState state = LifecycleState::None;
    LifecycleState stateBeforeSuspend = LifecycleState::None;
    LifecycleState stateBeforeAdvertisment = LifecycleState::None;

private:
    /// Queues a transition. The GlobalTaskQueue starts one in each frame, the first perhaps still in this
    /// one.
    void QueueTransition(LifecycleState newState, std::function<void()> transition);
    void BeginNextTransition();
    void queueIdleRewardTransition();
    void queueLevelTransition();
    void queueSyncDownTransition();
    /// Fades to black and loads the scene. When it is loaded already, only the state changes.
    void QueueFadeToScene(LifecycleState newState, const char* scene);

    std::deque<std::function<void()>> acceptedTransitions;
};

}  // namespace velmora
