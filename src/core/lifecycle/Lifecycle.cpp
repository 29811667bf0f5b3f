/*
 * Holds the state of the game and changes it along a table of allowed transitions. switchState
 * checks a request and then either sets the state at once or queues a transition on the
 * GlobalTaskQueue, where it is checked again before it runs. Most changes of scene go through
 * ClearScene, and the state changes without waiting for the new scene to appear. Adverts and
 * pauses each remember the state to return to.
 */
#include "core/lifecycle/Lifecycle.h"

#include <algorithm>
#include <map>
#include <vector>

#include "core/Phase.h"
#include "core/assets/RemoteAssetManager.h"
#include "core/audio/AudioManager.h"
#include "core/lifecycle/ClearScene.h"
#include "core/lifecycle/LoadingBar.h"
#include "core/scene/InterSceneContext.h"
#include "core/scene/ScreenFader.h"
#include "core/tasks/GlobalTaskQueue.h"
#include "engine/EnumNames.h"
#include "engine/Log.h"
#include "engine/World.h"

namespace velmora {

REGISTER_COMPONENT(Lifecycle, Phase::Lifecycle);

using enum LifecycleState;
using util::ClearScene;
using util::InterSceneContext;

namespace {

constexpr float kFadeSeconds = 0.5f;

/// The player can leave the game in any state of play, and is rewarded for the time away on return. While a
/// savegame is loaded or replaced there is nothing to leave: the start of the game rewards all the time
/// before it.
bool CanBeLeft(LifecycleState state) { return state != None && state != SyncDown && state != Suspended; }

bool IsAllowed(LifecycleState from, LifecycleState to) {
    static const std::map<LifecycleState, std::vector<LifecycleState>> allowedTransitions = {
        {None, {Boot}},
        {Boot, {IdleReward, Level}},
        {IdleReward, {Level, Advertisment}},
        {Level, {DimensionJump, Advertisment, Shop, SyncDown, Hangar, TimeWarp, BossDimension}},
        {Suspended, {Resume}},
        {Resume, {IdleReward}},
        {DimensionJump, {Level}},
        {Advertisment, {IdleReward, Level}},
        {Shop, {Level, BossDimension}},
        {SyncDown, {Boot}},
        {Hangar, {Level}},
        {TimeWarp, {Level}},
        {BossDimension, {Level, Shop, SyncDown}},
    };
    // The table never lists Suspended as a target, so CanBeLeft alone decides about it. For other
    // targets, a state without a row, such as NewGame, has no way out.
    if (to == Suspended) return CanBeLeft(from);
    const auto ways = allowedTransitions.find(from);
    return ways != allowedTransitions.end() && std::ranges::count(ways->second, to) > 0;
}

std::string NameOf(LifecycleState state) { return std::string(engine::EnumName(state)); }
bool IsInScene(const char* scene) { return engine::World::Current().SceneName() == scene; }

/// They were stored for a scene that won't be loaded.
void ForgetRestoreCredentials() {
    for (const char* key : {util::SceneKeys::SyncDownUser, util::SceneKeys::SyncDownPassword,
                            util::SceneKeys::SyncDownEnvironment})
        InterSceneContext::Instance().Clear(key);
}

std::string TransitionText(LifecycleState from, LifecycleState to) {
    return NameOf(from) + " -> " + NameOf(to);
}

bool CanSwitch(LifecycleState from, LifecycleState to) {
    if (IsAllowed(from, to)) return true;
    // A refused restore must not leave its login data in the context. If SyncDown is already the
    // state, the data stays, since the scene that it was stored for has been requested or is
    // running.
    if (to == SyncDown && from != SyncDown) ForgetRestoreCredentials();
    engine::LogInfo("Not allowed transition from " + TransitionText(from, to));
    return false;
}

}  // namespace

// A refused request is only logged. For a queued transition the state is still the old one on
// return, and the log line tells of the request, not of its completion.
void Lifecycle::switchState(LifecycleState newState) {
    if (!CanSwitch(state, newState)) return;
    engine::LogInfo("switching state " + TransitionText(state, newState));
    switch (newState) {
        case Boot:
            return queueBootTransition();
        case IdleReward:
            return queueIdleRewardTransition();
        case Level:
            return queueLevelTransition();
        case Suspended:
            return queueSuspendedState();
        case Resume:
            return queueResumeTransition(false);
        case SyncDown:
            return queueSyncDownTransition();
        case DimensionJump:
            return QueueFadeToScene(newState, "jumpeffect");
        case Hangar:
            return QueueFadeToScene(newState, "hangar");
        case TimeWarp:
            return QueueFadeToScene(newState, "timeWarp");
        case BossDimension:
            return QueueFadeToScene(newState, "eventBosses");
        case Advertisment:
            // Has to be saved before the shared lines below overwrite the state;
            // SwitchBackFromAdvertismentMode returns to it. Neither an advert nor the shop changes
            // the scene here.
            stateBeforeAdvertisment = state;
            [[fallthrough]];
        case Shop:
            state = newState;
            return;
        // The table leads to neither of these, so CanSwitch has refused them before.
        case None:
        case NewGame:
            return;
    }
}

// The work waits in acceptedTransitions, and the queued task only starts whichever is at the
// front, so a pause can run the work early. The second check matters if Hangar and TimeWarp are
// both requested from Level: both pass the first check, but once Hangar has begun, TimeWarp is no
// longer allowed and is dropped.
void Lifecycle::QueueTransition(LifecycleState newState, std::function<void()> transition) {
    acceptedTransitions.push_back([this, newState, transition = std::move(transition)] {
        // Two touches in one frame can request two transitions, and the first can rule out the second.
        if (CanSwitch(state, newState)) transition();
    });
    GlobalTaskQueue::Instance().AddDelayableTask([this] {
        BeginNextTransition();
        return true;
    });
}

void Lifecycle::BeginNextTransition() {
    if (acceptedTransitions.empty()) return;  // a pause has started it already
    // Taken out of the list before it runs, so that a transition can queue or start others without
    // being run twice or destroyed while it runs.
    const auto begin = std::move(acceptedTransitions.front());
    acceptedTransitions.pop_front();
    begin();
}

// Runs the waiting transitions now, oldest first, each checked against the state that the one
// before it left. Their tasks stay in the GlobalTaskQueue and do nothing if the list is still
// empty by then.
void Lifecycle::BeginAcceptedTransitions() {
    while (!acceptedTransitions.empty()) BeginNextTransition();
}

void Lifecycle::queueResumeTransition(bool) {
    // Lasts only for this call: ReturnFromPause puts the earlier state back directly, without
    // asking the table, which allows only IdleReward after Resume.
    state = Resume;
    ReturnFromPause();
}

/// The scene is unchanged or still being loaded, so only the state has to be restored.
void Lifecycle::ReturnFromPause() {
    engine::LogInfo("switching state " + TransitionText(state, stateBeforeSuspend));
    state = stateBeforeSuspend;
    AudioManager::Instance().MuteMaster(false);  // muted for an advert, which pauses the game on phones
}

void Lifecycle::queueIdleRewardTransition() {
    QueueTransition(IdleReward, [this] {
        InterSceneContext::Instance().Set(util::SceneKeys::IdleRewardSceneActive, true);
        // If the scene is there already, it isn't loaded again, but the rest of the transition
        // still takes place.
        if (!IsInScene("idleReward")) ClearScene::LeadTo("idleReward");
        state = IdleReward;
        AudioManager::Instance().MuteMaster(false);
        RemoteAssetManager::Instance().UnloadAllBundles();
    });
}

void Lifecycle::queueLevelTransition() {
    AudioManager::Instance().MuteMaster(false);
    // Shop and Advertisment keep the scene, so a return from them to "main" needs only the state
    // and is complete at once. From another scene the change is queued.
    if (IsInScene("main")) {
        state = Level;
        return;
    }
    QueueTransition(Level, [this] {
        ClearScene::LeadTo("main");
        state = Level;
    });
}

void Lifecycle::queueSyncDownTransition() {
    if (IsInScene("syncDownScene")) {
        state = SyncDown;
        return ScreenFader::ToTransparent(kFadeSeconds);
    }
    QueueTransition(SyncDown, [this] {
        state = SyncDown;
        // Cancels a change of scene that is under way, or "clearScene" would replace this scene by the next
        // one.
        util::InterSceneContext::Instance().Clear(util::SceneKeys::ClearSceneNextScene);
        // Loaded directly, without the empty scene in between that the other changes of scene use.
        engine::World::Current().LoadScene("syncDownScene");
    });
}

// The state changes when the fade begins, the scene only after it, so for half a second the new
// state goes with the old scene. The callback keeps the pointer and not the text, so `scene` must
// outlive the fade, as a string literal does.
void Lifecycle::QueueFadeToScene(LifecycleState newState, const char* scene) {
    QueueTransition(newState, [=, this] {
        state = newState;
        if (IsInScene(scene)) return;
        ScreenFader::ToBlack(kFadeSeconds, engine::Callback<>::Do([scene] { ClearScene::LeadTo(scene); }));
    });
}

void Lifecycle::SwitchToAdvertismentMode() {
    // When a pause has come first, the state from before it is restored instead of entering
    // Advertisment.
    if (state == Suspended)
        queueResumeTransition(true);
    else
        switchState(Advertisment);
}

void Lifecycle::SwitchBackFromAdvertismentMode() {
    engine::LogInfo("Switching back from advertisment state to " + NameOf(stateBeforeAdvertisment));
    // Checked like other requests: the table leads from Advertisment to IdleReward and Level, the
    // same two states from which it can be entered.
    switchState(stateBeforeAdvertisment);
}

void Lifecycle::UpdateProgressBar(const std::string& text, float progress) {
    // In a scene without a loading bar the progress is dropped, so callers needn't know which
    // scene is showing.
    if (LoadingBar* bar = engine::World::Current().Find<LoadingBar>()) bar->SimProgress(text, progress, 1);
}

}  // namespace velmora
