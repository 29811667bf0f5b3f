/*
 * Keeps one pooled notification for each running promotion that has a banner assigned, and rotates
 * through them. PromotionsUpdated changes the list, while OnUpdate only picks and times the shown
 * one. The rotation is driven by the banner's own fade state: a new one starts only when the last
 * has reached Off.
 */
#include "screens/promotions/PromoNotificationsUI.h"

#include <algorithm>

#include "core/Phase.h"
#include "core/assets/AssetCache.h"
#include "core/config/shop/PromotionConfig.h"
#include "core/time/TimeManager.h"
#include "ui/PooledList.h"

namespace velmora::ui {

REGISTER_COMPONENT(PromoNotificationsUI, Phase::Interface);

void PromoNotificationsUI::OnActivate() {
    Listen<&PromoNotificationsUI::updatePromotions>(PromotionManager::Instance().PromotionsUpdated);
    updatePromotions();
}

void PromoNotificationsUI::updatePromotions() {
    RemoveEnded();
    AddStarted();
    Content->SetActive(!bannerList.empty());
}

void PromoNotificationsUI::RemoveEnded() {
    std::erase_if(bannerList, [this](const auto& banner) {
        if (!banner->IsOver()) return false;
        // Forgotten before its object goes back to the pool; OnUpdate then picks another banner
        // instead of asking a released one for its state.
        if (banner == shown) shown = nullptr;
        PooledObjectManager::Instance().ReleaseObject(banner->Owner());
        return true;
    });
}

void PromoNotificationsUI::AddStarted() {
    const PromotionManager& promotions = PromotionManager::Instance();
    for (const auto& state : promotions.ActivePromotions()) {
        const auto config = promotions.GetById(state.PromotionId);
        const auto& reference =
            SpecialSales ? config->SpecialNotificationReference : config->NotificationReference;
        // The update event comes again while promotions are running, so those already in the list
        // must not get a second banner.
        if (!reference.IsAssigned() || IsListed(state.PromotionId)) continue;
        auto* banner = PlaceFromPool<PromoNotification>(AssetCache::Instance().LoadSync(reference), *Content);
        if (!banner) continue;
        banner->SetPromotionState(state);
        bannerList.emplace_back(banner);
    }
}

bool PromoNotificationsUI::IsListed(const std::string& promotionId) const {
    return std::ranges::any_of(bannerList,
                               [&](const auto& banner) { return banner->PromotionId() == promotionId; });
}

// Needs a list that isn't empty, because of the modulo; OnUpdate checks that first. With three
// banners, index 2 is followed by 0, and a single banner follows itself.
PromoNotification& PromoNotificationsUI::Next() const {
    const auto current = std::ranges::find(bannerList, shown);
    const size_t index = current == bannerList.end() ? 0 : current - bannerList.begin();
    return *bannerList[(index + 1) % bannerList.size()];
}

void PromoNotificationsUI::OnUpdate() {
    if (bannerList.empty()) return;
    using State = PromoNotification::State;
    if (!shown || shown->FadeState() == State::Off) {
        shown = &Next();
        shown->FadeIn();
        timeElapsed = 0;
    } else if (shown->FadeState() == State::Visible && bannerList.size() > 1) {
        timeElapsed += TimeManager::DeltaTime();
        // FadeOut leaves the Visible state at once, so it is called once for each turn.
        if (timeElapsed > kSecondsEach) shown->FadeOut();
    }
}

}  // namespace velmora::ui
