/*
 * Runs a chain of callbacks in which each step starts the next: prepare the ship, fade in, wait,
 * fade to black, switch to the level. If one step does not call back, the scene stays where it is.
 */
#include "combat/visuals/TimedSceneSwitch.h"

#include "core/lifecycle/Lifecycle.h"
#include "core/scene/ScreenFader.h"
#include "core/time/TimeManager.h"
#include "rules/TutorialManager.h"

namespace velmora::util {

using engine::Callback;

REGISTER_COMPONENT(TimedSceneSwitch);

namespace {
constexpr float kFadeSeconds = 0.5f;
}

void TimedSceneSwitch::OnStart() {
    TutorialManager::Instance().Reset();
    Ship->Initialize(Callback<>::Of<&TimedSceneSwitch::OnShipReady>(this));
}

void TimedSceneSwitch::OnShipReady() {
    ScreenFader::ToTransparent(kFadeSeconds, Callback<>::Of<&TimedSceneSwitch::OnShown>(this));
}

void TimedSceneSwitch::OnShown() {
    // The wait begins after the fade, so the ship is in view for about 0.5 + 2 + 0.5 = 3 seconds,
    // fades included.
    TimeManager::Instance().Wait(2, Callback<>::Of<&TimedSceneSwitch::OnSeen>(this));
}

void TimedSceneSwitch::OnSeen() {
    ScreenFader::ToBlack(kFadeSeconds, Callback<>::Of<&TimedSceneSwitch::OnHidden>(this));
}

void TimedSceneSwitch::OnHidden() { Lifecycle::Instance().switchState(LifecycleState::Level); }

}  // namespace velmora::util
