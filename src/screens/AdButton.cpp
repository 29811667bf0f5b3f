#include "screens/AdButton.h"

#include <utility>

#include "core/BackKey.h"
#include "core/Phase.h"
#include "core/audio/AudioManager.h"
#include "core/time/TimeManager.h"
#include "engine/World.h"
#include "online/ads/RewardedAdsManager.h"

namespace velmora::ui {

REGISTER_COMPONENT(AdButton, Phase::Interface);

namespace {
/// Nobody waits longer for one that isn't on show any more, and never says that it is over. Should it come to
/// its end after all, it counts.
constexpr float kPatience = 60;  // seconds
}  // namespace

void AdButton::OnActivate() {
    completed = isWatchingAd = false;
    Listen<&AdButton::onWatchButton>(Button->Clicked);
    OnUpdate();
}

void AdButton::OnUpdate() {
    if (completed) return;
    const bool isOnShow = BackKey::IsHeld();  // each advertisement keeps the key
    if (isWatchingAd && !isOnShow && (secondsWaited += engine::World::Current().FrameTime()) > kPatience) {
        isWatchingAd = false;
        AudioManager::Instance().MuteMaster(false);
    }
    const bool isReady = RewardedAdsManager::Instance().IsRewardedAdAvailable();
    Show(isReady, !isReady);
}

void AdButton::Show(bool isReady, bool isLoading) {
    Button->SetInteractable(isReady && !isWatchingAd);
    WatchText->SetActive(isReady);
    if (ShineFX) ShineFX->SetActive(isReady);
    if (LoadingSpinner) LoadingSpinner->SetActive(isLoading);
}

void AdButton::EndOffer() {
    completed = true;
    Button->SetInteractable(false);
}

void AdButton::onWatchButton() {
    if (std::exchange(isWatchingAd, true)) return;  // a second finger in the same frame
    secondsWaited = 0;
    // Heard only as long as this offer is on show: the next player of this button may be offered another one.
    const auto closed = std::make_shared<engine::Event<bool>>();
    Listen<&AdButton::OnAdClosed>(*closed);
    AudioManager::Instance().MuteMaster(true);
    // Also when the button goes before: an end that is never told must not leave the game silent.
    TimeManager::Instance().Wait(kPatience, engine::Callback<>::Do([answer = std::weak_ptr(closed)] {
                                     if (!answer.expired() && !BackKey::IsHeld())
                                         AudioManager::Instance().MuteMaster(false);
                                 }));
    RewardedAdsManager::Instance().ShowRewardedAd(
        engine::Callback<bool>::Do([closed, promise = promise](bool watched) {
            AudioManager::Instance().MuteMaster(false);
            const bool isEarned = watched && promise.Book();
            if (closed->HasListeners()) return (*closed)(isEarned);
            if (isEarned && promise.Later) promise.Later();
        }));
}

void AdButton::OnAdClosed(bool earned) {
    isWatchingAd = false;
    if (earned && !Repeats) {
        completed = true;
        Show(false, false);
        OnCompleted();
    }
    AdClosed(earned);
}

}  // namespace velmora::ui
