#include "screens/shops/Checkout.h"

#include "core/Phase.h"
#include "core/lifecycle/Lifecycle.h"
#include "engine/World.h"
#include "level/LevelContext.h"
#include "rules/Deliveries.h"
#include "rules/PremiumShopManager.h"
#include "rules/TutorialManager.h"
#include "screens/fight/TouchController.h"
#include "screens/shops/PurchaseFailedScreen.h"
#include "ui/LoadingCanvas.h"
#include "ui/ShopOpener.h"

using engine::Callback;

namespace velmora::ui {

REGISTER_COMPONENT(Checkout, Phase::Interface);

namespace {

constexpr float kCurtainSeconds = 0.2f;

void HideLoadingCanvas() {
    if (LoadingCanvas* curtain = LoadingCanvas::Instance()) curtain->FadeOut(kCurtainSeconds);
}

bool IsOpen(const ScreenController* layer) {
    return layer && (layer->ScreenCount() > 0 || layer->OverlayCount() > 0 || layer->IsProcessing());
}

}  // namespace

void Checkout::OnActivate() {
    PremiumShopManager& store = PremiumShopManager::Instance();
    Listen<&Checkout::OnSucceeded>(store.PurchaseSucceeded);
    Listen<&Checkout::OnFailed>(store.PurchaseFailed);
    Listen<&Checkout::OnTap>(TouchController::TapUp);
}

// ---- the player waits ----

void Checkout::Buy(std::shared_ptr<const PremiumShopItemConfig> item, Callback<> taken) {
    if (awaited) return;
    awaited = item;
    whenTaken = std::move(taken);
    secondsWaited = 0;
    stateBeforeShop = Lifecycle::Instance().State();
    Lifecycle::Instance().switchState(LifecycleState::Shop);
    if (LoadingCanvas* curtain = LoadingCanvas::Instance()) curtain->FadeIn(kCurtainSeconds);
    PremiumShopManager::Instance().Purchase(*item);
}

bool Checkout::EndWaiting() {
    // After a long absence, the report of the ship's earnings opens first. The goods are shown after that.
    if (!awaited || Lifecycle::Instance().State() == LifecycleState::Resume) return false;
    awaited = nullptr;
    Lifecycle::Instance().switchState(stateBeforeShop);
    HideLoadingCanvas();
    return true;
}

void Checkout::OnDestroy() {
    if (awaited) HideLoadingCanvas();
}

void Checkout::OnSucceeded(const PremiumShopItemConfig& item) {
    // A purchase from another day may be delivered first.
    if (awaited.get() != &item || !EndWaiting()) return;
    const Callback<> taken = std::exchange(whenTaken, {});
    Deliveries::Instance().Any() ? ShopOpener::ShowRewards(TakeDeliveries(), taken) : taken();
}

void Checkout::OnFailed(PurchaseFailureReason reason) {
    if (EndWaiting()) ShowPurchaseFailed(reason);
}

void Checkout::ShowPurchaseFailed(PurchaseFailureReason reason) {
    const auto config = std::make_shared<PurchaseFailedConfig>();
    config->Reason = reason;
    OpenScreen(PurchaseFailed, config, &PurchaseFailedConfig::CloseCallback,
               {.Layer = ScreenType::UI_FX_Overlay, .PausesGame = false});
}

void Checkout::OnUpdate() {
    if (!awaited) return;
    PremiumShopManager& store = PremiumShopManager::Instance();
    if (!store.IsPlayerAsked()) secondsWaited += engine::World::Current().FrameTime();
    if (secondsWaited > kPatience) store.StopWaiting();
}

// ---- the goods ----

/// Shows late deliveries only after a tap, which proves that the player is there. Otherwise the fight would
/// stay paused behind the cards.
void Checkout::OnTap() {
    if (!awaited && Deliveries::Instance().Any() && IsRoomForRewards())
        ShopOpener::StopToShowRewards(TakeDeliveries());
}

/// Only in the fight before the boss, with no menu open and no tutorial running.
bool Checkout::IsRoomForRewards() {
    const LevelContext* level = LevelContext::Instance();
    return level && level->State() == LevelState::LevelEnemies && !TimeManager::CutsceneActive() &&
           Lifecycle::Instance().State() == LifecycleState::Level &&
           !TutorialManager::Instance().TutorialActive() && !IsOpen(ScreenController::MenuInstance()) &&
           !IsOpen(ScreenController::UiFxInstance()) && !IsOpen(ScreenController::UiFxOverlayInstance());
}

std::shared_ptr<PremiumRewardConfig> Checkout::TakeDeliveries() {
    return std::make_shared<PremiumRewardConfig>(Deliveries::Instance().Take());
}

}  // namespace velmora::ui
