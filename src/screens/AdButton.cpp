/*
 * Keeps a button in step with whether an advertisement is available, and settles the reward after
 * one has played. OnUpdate polls until completed is set. A tap starts the advertisement, whose
 * callback books the reward first and then reports to OnAdClosed or, if the offer has gone, to
 * Later.
 */
#include "screens/AdButton.h"

#include <utility>

#include "core/Phase.h"
#include "core/audio/AudioManager.h"
#include "online/ads/RewardedAdsManager.h"

namespace velmora::ui {

REGISTER_COMPONENT(AdButton, Phase::Interface);

void AdButton::OnActivate() {
    completed = isWatchingAd = false;
    Listen<&AdButton::onWatchButton>(Button->Clicked);
    OnUpdate();
}

void AdButton::OnUpdate() {
    // Otherwise the next frame could enable a used-up button again.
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
    const auto closed = engine::Callback<bool>::Of<&AdButton::OnAdClosed>(this, Presence());
    // Muted before the advertisement is requested, because a failure can call back at once, and
    // the unmuting has to come after this.
    AudioManager::Instance().MuteMaster(true);
    RewardedAdsManager::Instance().ShowRewardedAd(
        engine::Callback<bool>::Do([closed, rewardHandler = rewardHandler](bool watched) {
            AudioManager::Instance().MuteMaster(false);
            // Book runs only after a full view, and its refusal counts as not earned.
            const bool isEarned = watched && rewardHandler.Book();
            if (closed.CanCall()) return closed(isEarned);
            if (isEarned && rewardHandler.Later) rewardHandler.Later();
        }));
}

void AdButton::OnAdClosed(bool earned) {
    isWatchingAd = false;
    if (earned && !Repeats) {
        completed = true;
        Show(false, false);
        OnCompleted();
    }
    // Comes last, so that an EndOffer called by a listener isn't overwritten here.
    AdClosed(earned);
}

}  // namespace velmora::ui
