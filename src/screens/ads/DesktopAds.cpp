/*
 * Plays advertisements from timers instead of a network. An ad unit goes from loading to loaded
 * after a fixed wait, and Show uses it up, so each showing needs a new Load. AdBreak measures the
 * time watched and reports whether the end was reached, which decides about the reward.
 */
#include "screens/ads/DesktopAds.h"

#include <algorithm>
#include <cmath>

#include "core/time/TimeManager.h"
#include "engine/Log.h"
#include "engine/World.h"

namespace velmora::ui {

REGISTER_COMPONENT(AdBreak);

using engine::Callback;

// ---- an advertisement ----

void AdBreak::OnUpdate() {
    DeviceWindow::OnUpdate();
    // Capped at Seconds, so the countdown stops at 0 and the bar at full. With Seconds 5 and 1.2
    // watched, the countdown shows 4, rounded up from 3.8, and the bar is at 0.24.
    watched = std::min(watched + engine::World::Current().FrameTime(), Seconds);
    Countdown->SetText(static_cast<int>(std::ceil(Seconds - watched)));
    Progress->SetFillAmount(watched / Seconds);
    const bool isOver = watched >= Seconds;
    Countdown->Owner().SetActive(!isOver);
    Earned->SetActive(isOver);
}

void AdBreak::Close() {
    // Answering takes the callback out, so the later OnDestroy has no result left to report.
    Answer();
    CloseWindow();
}

// ---- the ad service ----

void DesktopFullScreenAds::Load(const std::string& adUnit) {
    // The insertion fails for a unit that is already loading, so repeated requests don't start a
    // second timer.
    if (IsReady(adUnit) || !loading.insert(adUnit).second) return;
    TimeManager::Instance().Wait(DesktopAds::kSecondsToLoad,
                                 Callback<>::Do(this, [this, adUnit] { OnLoaded(adUnit); }));
}

void DesktopFullScreenAds::OnLoaded(const std::string& adUnit) {
    loading.erase(adUnit);
    loaded.insert(adUnit);
    Loaded(adUnit);
}

void DesktopFullScreenAds::Show(const std::string& adUnit) {
    auto* window =
        loaded.erase(adUnit) ? DeviceWindow::Open<AdBreak>("screens/AdBreak", "Advertisement") : nullptr;
    if (!window) return FailedToDisplay(adUnit, DesktopAds::kNotReady);
    window->Begin(Callback<bool>::Do(this, [this, adUnit](bool watched) { OnClosed(adUnit, watched); }));
    Displayed(adUnit);
}

void DesktopFullScreenAds::OnClosed(const std::string& adUnit, bool watched) {
    // The reward is raised before Hidden, so a listener to Hidden already knows whether it was
    // earned. Interstitials are built with rewards off and skip it.
    if (watched && rewards) ReceivedReward(adUnit, {"Reward", 1});
    Hidden(adUnit);
}

void DesktopBannerAds::Create(const std::string& adUnit) {
    TimeManager::Instance().Wait(DesktopAds::kSecondsToLoad, Callback<>::Do(this, [this, adUnit] {
                                     LoadFailed(adUnit, DesktopAds::kNoFill);
                                 }));
}

void DesktopAds::Initialize() {
    if (sdkKey.empty()) return engine::LogError("The ads need a key to start with");
    TimeManager::Instance().Wait(kSecondsToStart, Callback<>::Do(this, [this] { Initialized(); }));
}

void DesktopAds::ShowMediationDebugger() { engine::LogInfo("The ads of a desktop have nothing to debug"); }

}  // namespace velmora::ui
