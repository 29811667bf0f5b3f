#include "screens/AdButton.h"

#include <utility>

#include "core/Phase.h"
#include "core/audio/AudioManager.h"
#include "online/ads/RewardedAdsManager.h"

namespace velmora::ui {

REGISTER_COMPONENT(AdButton, Phase::Interface);

void AdButton::OnActivate() {
    completed = false;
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
    AudioManager::Instance().MuteMaster(true);
    RewardedAdsManager::Instance().ShowRewardedAd(
        engine::Callback<bool>::Do([button = engine::Ref<AdButton>(this)](bool watched) {
            AudioManager::Instance().MuteMaster(false);
            if (button) button->OnAdClosed(watched);
        }));
}

void AdButton::OnAdClosed(bool watched) {
    isWatchingAd = false;
    if (watched && !Repeats) {
        completed = true;
        Show(false, false);
        OnCompleted();
    }
    AdClosed(watched);
}

}  // namespace velmora::ui
