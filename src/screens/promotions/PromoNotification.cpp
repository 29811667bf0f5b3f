/*
 * Fades a pooled HUD notification in and out and decides where a tap on it leads. The owner calls
 * FadeIn and FadeOut and polls FadeState; the end of each glide moves the state on to Visible or
 * Off. OnUpdate drives both the glide and the inherited countdown.
 */
#include "screens/promotions/PromoNotification.h"

#include "core/Phase.h"
#include "core/config/shop/PromotionConfig.h"
#include "engine/World.h"
#include "online/tracking/TrackingContext.h"
#include "rules/ShopStatistics.h"
#include "rules/TutorialManager.h"
#include "screens/shops/ShopHelper.h"
#include "ui/OpenScreen.h"
#include "ui/ShopOpener.h"

using engine::Callback;

namespace velmora::ui {

REGISTER_COMPONENT(PromoNotification, Phase::Interface);

namespace {

void OpenFullScreen(const PromotionConfig& promotion) {
    ShopHelper::BeginVisit("Promo");
    // The shop visit begun above stays open as long as the screen does; its closing callback ends
    // the context.
    OpenScreen(ScreenReference<SimpleScreenConfig>(promotion.FullscreenBannerReference.Path()),
               Callback<>::Do([] { statistics::ShopStatistics::Instance().CloseContext(); }));
}

}  // namespace

void PromoNotification::OnCreate() { Button->Clicked.Add<&PromoNotification::onBuyButton>(this); }

void PromoNotification::onBuyButton() {
    TrackingContext::Instance().SetContext(TrackingContext::TrackingContextType::Banner, "ingameButton");
    if (!TutorialManager::Instance().IsButtonAllowed("PromoNotification")) return;
    if (TargetType == Target::FullScreen) {
        PromotionManager& promotions = PromotionManager::Instance();
        // This has to run before IsOver, which asks the manager whether the promotion still
        // exists. If it has just ended, the tap falls through to the promotion shop below.
        promotions.CheckActivePromotion();  // ends it if the player owns its offer by now
        if (!IsOver()) return OpenFullScreen(*promotions.GetById(PromotionId()));
    }
    if (ShopOpener::Current) ShopOpener::Current->OpenPromoShop(false, false, {});
}

// ---- coming and going ----

void PromoNotification::Reset() {
    state = State::Off;
    alpha.Set(0);
    Canvas->SetAlpha(0);
    Canvas->BlocksTouches = false;
}

void PromoNotification::FadeIn() { Fade(State::FadeIn, 1); }
void PromoNotification::FadeOut() { Fade(State::FadeOut, 0); }

void PromoNotification::Fade(State fading, float to) {
    state = fading;
    // Touches follow the target, not the current alpha: they are taken from the start of a fade in
    // and let through from the start of a fade out.
    Canvas->BlocksTouches = to > 0;
    alpha.To(to, 0.2f, util::SplineEasing::QuadOut, Callback<>::Of<&PromoNotification::OnFaded>(this));
}

void PromoNotification::OnUpdate() {
    PromoBanner::OnUpdate();
    alpha.Move(engine::World::Current().FrameTime(), [this](float now) { Canvas->SetAlpha(now); });
}

}  // namespace velmora::ui
