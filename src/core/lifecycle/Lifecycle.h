#pragma once

// Where the application is: starting, in a sector, in the hangar, in the background. Everybody who wants to
// go somewhere else asks for it here, and only ways that are on the map are taken:
//
//     Lifecycle::Instance().switchState(LifecycleState::Hangar);
//
// Most ways lead to another scene, by way of "clearScene", where the old scene's things are dropped. What
// starting, leaving and coming back mean belongs to the application, which derives from this class.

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
    /// A way that isn't on the map is refused, with a line in the log. The new state often begins some frames
    /// later.
    void switchState(LifecycleState newState);

    /// From a way that led nowhere.
    void ReturnToLevel() { queueLevelTransition(); }

    void SwitchToAdvertismentMode();
    void SwitchBackFromAdvertismentMode();

    /// Moves the bar of the loading screen, if there is one.
    static void UpdateProgressBar(const std::string& text, float progress);

protected:
    virtual void queueBootTransition() { state = LifecycleState::Boot; }
    virtual void queueSuspendedState() { state = LifecycleState::Suspended; }
    virtual void queueResumeTransition(bool goToAdvertisment);
    /// To where the player has left.
    void ReturnFromPause();

    /// Begins the changes that were accepted and wait for their turn. Before a pause, that is: whoever comes
    /// back must not find the state of before together with the scene of after.
    void BeginAcceptedTransitions();

    LifecycleState state = LifecycleState::None;
    LifecycleState stateBeforeSuspend = LifecycleState::None;
    LifecycleState stateBeforeAdvertisment = LifecycleState::None;

private:
    /// When the tasks have their turn, which may be in this frame still, and only one a frame.
    void NextFrame(LifecycleState newState, std::function<void()> transition);
    void BeginNextTransition();
    void queueIdleRewardTransition();
    void queueLevelTransition();
    void queueSyncDownTransition();
    /// The scene changes behind the curtain; nothing happens when it is there already.
    void QueueFadeToScene(LifecycleState newState, const char* scene);

    std::deque<std::function<void()>> acceptedTransitions;
};

}  // namespace velmora
