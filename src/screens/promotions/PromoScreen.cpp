/*
 * Builds the list of promotion banners each time the screen is initialised and sizes the
 * background to fit it. The banners come from a pool and go back when the screen is released. The
 * toggle writes straight to PromotionManager, and a purchase in a banner closes the screen through
 * the banner's Closed event. Fades run through one glide that OnUpdate moves.
 */
#include "screens/promotions/PromoScreen.h"

#include <algorithm>

#include "core/Phase.h"
#include "core/assets/AssetCache.h"
#include "core/config/shop/PromotionConfig.h"
#include "engine/World.h"

using engine::Callback;

namespace velmora::ui {

REGISTER_COMPONENT(PromoScreen, Phase::Interface);

void PromoScreen::OnCreate() {
    WhenTapped<&PromoScreen::Close>(ClickCatcher, this);
    WhenTapped<&PromoScreen::Close>(CloseButton, this);
}

void PromoScreen::Init(const ScreenConfigPtr& given) {
    ScreenOf::Init(given);
    // Set before listening, so that this initial state isn't taken for a choice of the player. The
    // toggle is the inverse of the manager's answer: on means no popup today.
    NoMoreToday->SetState(!PromotionManager::Instance().CanShowPopupToday());
    Listen<&PromoScreen::ToggleStateCanged>(NoMoreToday->StateChanged);
    ShowBanners();
}

void PromoScreen::onObjectReleased(engine::Object& released) {
    entries.Clear();
    ScreenOf::onObjectReleased(released);
}

// ---- the banners ----

void PromoScreen::ShowBanners() {
    const PromotionManager& promotions = PromotionManager::Instance();
    auto active = promotions.ActivePromotions();
    // Sorts a copy, by the Order in the config; promotions with the same Order keep the manager's
    // sequence.
    std::ranges::stable_sort(active, {},
                             [&](const auto& state) { return promotions.GetById(state.PromotionId)->Order; });
    entries.Clear();
    for (const auto& state : active) {
        engine::LogInfo(state.PromotionId);
        const auto& reference = promotions.GetById(state.PromotionId)->BannerReference;
        if (!reference.IsAssigned()) continue;
        auto* banner = entries.Add(AssetCache::Instance().LoadSync(reference), Content->Owner());
        if (!banner) continue;
        banner->SetPromotionState(state);
        Listen<&PromoScreen::Close>(banner->Closed);
    }
    // Counts banners, not promotions: if none of the running promotions has a banner assigned, the
    // empty text shows.
    Empty->SetActive(entries.size() == 0);
    NoMoreToday->Owner().Parent()->SetActive(entries.size() > 0);
    FitHeight();
}

void PromoScreen::FitHeight() {
    // With an offset of 100 and a maximum of 900, content of 500 gives 600, while content of 1000
    // is held at 900.
    const float height = std::min(MaxHeight, Content->Size().y + HeightOffset);
    Background->SetSize({Background->Size().x, height});
}

// ---- coming and going ----

void PromoScreen::ToggleStateCanged() {
    PromotionManager::Instance().SetDontShowPopupToday(NoMoreToday->State());
    if (NoMoreToday->State() && config->CloseOnToggle) Close();
}

void PromoScreen::FadeIn(Callback<> callback) { Fade(0, 1, std::move(callback)); }
void PromoScreen::FadeOut(Callback<> callback) { Fade(1, 0, std::move(callback)); }

void PromoScreen::Fade(float from, float to, Callback<> callback) {
    alpha.Set(config->WithoutFading ? 1 : from);
    Canvas->SetAlpha(alpha.Value());
    // No glide will run here, so the callback has to be called directly. Alpha is 1 in both
    // directions.
    if (config->WithoutFading) return callback();
    alpha.To(to, 0.2f, util::SplineEasing::QuadOut, std::move(callback));
}

void PromoScreen::OnUpdate() {
    alpha.Move(engine::World::Current().FrameTime(), [this](float now) { Canvas->SetAlpha(now); });
}

}  // namespace velmora::ui
