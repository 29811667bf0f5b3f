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

/// Wherever they play, players can leave, and are paid for the time away. While a game is loaded or replaced
/// nobody plays: its start pays for all the time before.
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
    if (to == Suspended) return CanBeLeft(from);
    const auto ways = allowedTransitions.find(from);
    return ways != allowedTransitions.end() && std::ranges::count(ways->second, to) > 0;
}

std::string NameOf(LifecycleState state) { return std::string(engine::EnumName(state)); }
bool IsInScene(const char* scene) { return engine::World::Current().SceneName() == scene; }

/// They were left for a scene that won't come.
void ForgetRestoreCredentials() {
    for (const char* key : {util::SceneKeys::SyncDownUser, util::SceneKeys::SyncDownPassword,
                            util::SceneKeys::SyncDownEnvironment})
        InterSceneContext::Instance().Clear(key);
}

std::string WayOf(LifecycleState from, LifecycleState to) { return NameOf(from) + " -> " + NameOf(to); }

bool CanSwitch(LifecycleState from, LifecycleState to) {
    if (IsAllowed(from, to)) return true;
    if (to == SyncDown && from != SyncDown) ForgetRestoreCredentials();
    engine::LogInfo("Not allowed transition from " + WayOf(from, to));
    return false;
}

}  // namespace

void Lifecycle::switchState(LifecycleState newState) {
    if (!CanSwitch(state, newState)) return;
    engine::LogInfo("switching state " + WayOf(state, newState));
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
            stateBeforeAdvertisment = state;
            [[fallthrough]];
        case Shop:
            state = newState;
            return;
        case None:
        case NewGame:
            return;
    }
}

void Lifecycle::NextFrame(LifecycleState newState, std::function<void()> transition) {
    acceptedTransitions.push_back([this, newState, transition = std::move(transition)] {
        // Two fingers can ask for two in one frame.
        if (CanSwitch(state, newState)) transition();
    });
    GlobalTaskQueue::Instance().AddDelayableTask([this] {
        BeginNextTransition();
        return true;
    });
}

void Lifecycle::BeginNextTransition() {
    if (acceptedTransitions.empty()) return;  // a pause came first
    const auto begin = std::move(acceptedTransitions.front());
    acceptedTransitions.pop_front();
    begin();
}

void Lifecycle::BeginAcceptedTransitions() {
    while (!acceptedTransitions.empty()) BeginNextTransition();
}

void Lifecycle::queueResumeTransition(bool) {
    state = Resume;
    ReturnFromPause();
}

/// The scene is as it was, or still on its way, so nothing else has to change.
void Lifecycle::ReturnFromPause() {
    engine::LogInfo("switching state " + WayOf(state, stateBeforeSuspend));
    state = stateBeforeSuspend;
    AudioManager::Instance().MuteMaster(false);  // for an advertisement, and phones pause the game for those
}

void Lifecycle::queueIdleRewardTransition() {
    NextFrame(IdleReward, [this] {
        InterSceneContext::Instance().Set(util::SceneKeys::IdleRewardSceneActive, true);
        if (!IsInScene("idleReward")) ClearScene::LeadTo("idleReward");
        state = IdleReward;
        AudioManager::Instance().MuteMaster(false);
        RemoteAssetManager::Instance().UnloadAllBundles();
    });
}

void Lifecycle::queueLevelTransition() {
    AudioManager::Instance().MuteMaster(false);
    if (IsInScene("main")) {
        state = Level;
        return;
    }
    NextFrame(Level, [this] {
        ClearScene::LeadTo("main");
        state = Level;
    });
}

void Lifecycle::queueSyncDownTransition() {
    if (IsInScene("syncDownScene")) {
        state = SyncDown;
        return ScreenFader::ToTransparent(kFadeSeconds);
    }
    NextFrame(SyncDown, [this] {
        state = SyncDown;
        // Also when another scene is being cleared: it would load the fight over this one.
        util::InterSceneContext::Instance().Clear(util::SceneKeys::ClearSceneNextScene);
        engine::World::Current().LoadScene("syncDownScene");
    });
}

void Lifecycle::QueueFadeToScene(LifecycleState newState, const char* scene) {
    NextFrame(newState, [=, this] {
        state = newState;
        if (IsInScene(scene)) return;
        ScreenFader::ToBlack(kFadeSeconds, engine::Callback<>::Do([scene] { ClearScene::LeadTo(scene); }));
    });
}

void Lifecycle::SwitchToAdvertismentMode() {
    if (state == Suspended)
        queueResumeTransition(true);
    else
        switchState(Advertisment);
}

void Lifecycle::SwitchBackFromAdvertismentMode() {
    engine::LogInfo("Switching back from advertisment state to " + NameOf(stateBeforeAdvertisment));
    switchState(stateBeforeAdvertisment);
}

void Lifecycle::UpdateProgressBar(const std::string& text, float progress) {
    if (LoadingBar* bar = engine::World::Current().Find<LoadingBar>()) bar->SimProgress(text, progress, 1);
}

}  // namespace velmora
