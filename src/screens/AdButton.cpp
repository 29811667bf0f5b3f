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
/// How long to wait for an advertisement that is no longer on screen but hasn't reported its end. If it does
/// so later, the reward still counts.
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
    if (std::exchange(isWatchingAd, true)) return;  // a second tap in the same frame
    // OnAdClosed is called only while this offer is on screen: later the button may show another one.
    const auto ad = std::make_shared<Advertisement>();
    Listen<&AdButton::OnAdClosed>(ad->Closed);
    AudioManager::Instance().MuteMaster(true);
    AwaitEnd(this, ad, kPatience);
    RewardedAdsManager::Instance().ShowRewardedAd(
        engine::Callback<bool>::Do([ad, rewardHandler = rewardHandler](bool watched) {
            ad->isOver = true;
            AudioManager::Instance().MuteMaster(false);
            const bool isEarned = watched && rewardHandler.Book();
            if (ad->Closed.HasListeners()) return ad->Closed(isEarned);
            if (isEarned && rewardHandler.Later) rewardHandler.Later();
        }));
}

/// Unmutes the game if the advertisement never reports its end, even when the button no longer exists.
void AdButton::AwaitEnd(const engine::Ref<AdButton>& button, const std::shared_ptr<Advertisement>& ad,
                        float patience) {
    const auto look = engine::Callback<>::Do([=] {
        if (ad->isOver) return;
        const bool isOnShow = BackKey::IsHeld();  // each advertisement holds the back key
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
