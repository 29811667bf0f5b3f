#include "screens/AdButton.h"

#include <utility>

#include "core/BackKey.h"
#include "core/Phase.h"
#include "core/audio/AudioManager.h"
#include "core/time/TimeManager.h"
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
    // Heard only as long as this offer is on show: the next player of this button may be offered another one.
    const auto ad = std::make_shared<Advertisement>();
    Listen<&AdButton::OnAdClosed>(ad->Closed);
    AudioManager::Instance().MuteMaster(true);
    AwaitEnd(this, ad, kPatience);
    RewardedAdsManager::Instance().ShowRewardedAd(
        engine::Callback<bool>::Do([ad, promise = promise](bool watched) {
            ad->isOver = true;
            AudioManager::Instance().MuteMaster(false);
            const bool isEarned = watched && promise.Book();
            if (ad->Closed.HasListeners()) return ad->Closed(isEarned);
            if (isEarned && promise.Later) promise.Later();
        }));
}

/// Also when the button goes before: the game must not stay silent.
void AdButton::AwaitEnd(const engine::Ref<AdButton>& button, const std::shared_ptr<Advertisement>& ad,
                        float patience) {
    const auto look = engine::Callback<>::Do([=] {
        if (ad->isOver) return;
        const bool isOnShow = BackKey::IsHeld();  // each keeps the key
        if (patience > 0) return AwaitEnd(button, ad, isOnShow ? kPatience : patience - 1);
        AudioManager::Instance().MuteMaster(false);
        if (ad->Closed.HasListeners()) button->isWatchingAd = false;
    });
    TimeManager::Instance().Wait(1, look);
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
