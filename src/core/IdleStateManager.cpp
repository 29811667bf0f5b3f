/*
 * Polls for touches every frame and compares the time since the last one with the configured span
 * only when asked. Creation counts as input, so the state starts as active, never as unknown.
 */
#include "core/IdleStateManager.h"

#include "core/config/GlobalConfig.h"
#include "core/tasks/Timer.h"
#include "engine/input/Input.h"

namespace velmora {

IdleStateManager::IdleStateManager() {
    util::Timer::Instance().OnEveryFrame(engine::Callback<>::Of<&IdleStateManager::OnEveryFrame>(this));
}

void IdleStateManager::OnEveryFrame() {
    if (!engine::Input::Current().Touches().empty()) lastUserInput = engine::Instant::Now();
}

IdleStateManager::State IdleStateManager::IdleState() const {
    const bool isIdle = lastUserInput.Elapsed() >= GlobalConfig::Instance().InterstitialConfig.IdleTimeSpan();
    return isIdle ? State::Idle : State::Active;
}

}  // namespace velmora
