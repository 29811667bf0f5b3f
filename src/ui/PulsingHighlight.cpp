#include "ui/PulsingHighlight.h"

#include "core/Phase.h"
#include "engine/World.h"

using engine::AlphaGroup;

namespace velmora {

REGISTER_COMPONENT(PulsingHighlight, Phase::Interface);

void PulsingHighlight::OnCreate() {
    AlphaGroup& group = *Get<AlphaGroup>();
    group.BlocksTouches = false;
    group.Interactable = false;
    home = HomePlace(Owner());
    Owner().SetActive(active);
}

void PulsingHighlight::SetHighlight(bool on) {
    if (on == active) return;
    active = on;
    // Put it back on its control, which may have moved meanwhile: a new highlight starts from there, and one
    // that has ended moves along with the control.
    ReturnHome();
    if (!on) {
        easing.reset();
        return Owner().SetActive(false);
    }
    Owner().SetActive(true);
    Owner().SetLocalScale(engine::vec3(1));
    Get<AlphaGroup>()->SetAlpha(1);
    BeginPulse();
}

void PulsingHighlight::Pulse(engine::Callback<> callback) {
    if (!OneTimePules) return callback();
    endedCallbacks.push_back(std::move(callback));
    SetHighlight(true);
}

void PulsingHighlight::OnUpdate() {
    if (!active) return ReturnHome();
    if (!home.Parent()) return Owner().Destroy();
    if (!home.Parent()->IsActive()) return Get<AlphaGroup>()->SetAlpha(0);
    const float frameTime = engine::World::Current().FrameTime();
    if (HighlightLayer && home.Parent() == Owner().Parent()) Owner().SetParent(HighlightLayer.Get(), true);
    if (easing) {
        easing->Increase(frameTime);
        ShowPulse(easing->Current());
        if (!easing->EndReached()) return;
        easing.reset();
        waitingTime = 0;
        if (OneTimePules) {
            active = false;
            return RunEndedCallbacks();
        }
    }
    waitingTime += frameTime;
    if (waitingTime >= Pause) BeginPulse();
}

/// A single pulse doesn't go on when its menu opens again: it jumps to its end.
void PulsingHighlight::OnDeactivate() {
    if (!OneTimePules || !easing) return;
    easing->Increase(Duration);
    ShowPulse(1);
}

void PulsingHighlight::ShowPulse(float progress) {
    Get<AlphaGroup>()->SetAlpha(1 - progress);
    Owner().SetLocalScale({glm::mix(MinScale, MaxScale, progress), 1});
}

void PulsingHighlight::ReturnHome() {
    if (home.Parent() != Owner().Parent()) home.TakeBack(Owner());
}

}  // namespace velmora
