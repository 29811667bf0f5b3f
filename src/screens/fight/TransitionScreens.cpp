/*
 * Screens that interrupt the fight and report back through callbacks in their config. The boss
 * screen ends with its animation. The respawn screen first has the ship shown, then waits for its
 * animation. The death warning waits for a repair or a surrender, and passes the answer on through
 * End. Each Init hands the config to ScreenOf before anything reads it.
 */
#include "screens/fight/TransitionScreens.h"

#include <algorithm>
#include <utility>

#include "actions/FightItemTransactions.h"
#include "combat/Destructible.h"
#include "core/Phase.h"
#include "core/texts/GameUtil.h"
#include "core/time/TimeManager.h"
#include "engine/World.h"
#include "gamedb/TransactionDBManager.h"
#include "level/LevelContext.h"
#include "rules/WalletManager.h"
#include "ui/ScreenController.h"
#include "ui/ShopOpener.h"

using engine::Animation;
using velmora::transaction::TransactionDBManager;
using velmora::transaction::UseRepairKitTransaction;

namespace velmora::ui {

REGISTER_COMPONENT(IncommingBossScreen, Phase::Interface);
REGISTER_COMPONENT(PlayerDiedScreen, Phase::Interface);
REGISTER_COMPONENT(PlayerRespawnScreen, Phase::Interface);
REGISTER_COMPONENT(DeathWarningScreen, Phase::Interface);

namespace {

constexpr float kSecondsToGiveUp = 10;  // without an answer from the player

/// False for a screen without an animation, which has nothing to wait for.
bool IsPlaying(const engine::Component& screen) {
    const auto* animation = screen.Get<Animation>();
    return animation && animation->IsPlaying();
}

}  // namespace

// ---- the boss comes, or escapes ----

void IncommingBossScreen::Init(const ScreenConfigPtr& given) {
    ScreenOf::Init(given);
    if (auto* animation = Get<Animation>()) animation->SetSpeed(config->FastMode ? 2 : 1);
}

void IncommingBossScreen::OnUpdate() {
    // Takes the callback out of the config before the call, so that later frames, in which the
    // animation is still over, can't run it again.
    if (!IsPlaying(*this)) std::exchange(config->EndedCallback, {})();
}

// ---- the next ship arrives ----

void PlayerRespawnScreen::Init(const ScreenConfigPtr& given) {
    ScreenOf::Init(given);
    state = State::FadeIn;
    timeElapsed = 0;
}

void PlayerRespawnScreen::OnUpdate() {
    const engine::Camera* camera = cachedCamera.Main();
    if (Destructible::Player && camera)
        Owner().SetPosition(camera->WorldToScreen(Destructible::Player->Owner().Position()));

    if (state == State::FadeIn) {
        timeElapsed += engine::World::Current().FrameTime();
        // Waits for the delay and also for a callback to be set. The return keeps EndedCallback
        // from coming before the ship is shown.
        if (timeElapsed <= PlayerSpawnDelay || !config->ShowPlayerCallback) return;
        // The state changes before the call, so the ship is shown once. The check below still runs
        // in this frame, and a screen without an animation ends right away.
        state = State::FadeOut;
        config->ShowPlayerCallback();
    }
    if (state != State::FadeOut || IsPlaying(*this)) return;
    // Stops later updates from reporting the end again.
    state = State::Completed;
    config->EndedCallback();
}

// ---- repair the ship, or give up ----

void DeathWarningScreen::OnCreate() {
    WhenTapped<&DeathWarningScreen::UseRepairKit>(ContinueButton, this);
    WhenTapped<&DeathWarningScreen::BuyRepair>(ContinueShop, this);
    WhenTapped<&DeathWarningScreen::GiveUp>(GiveUpButton, this);
}

void DeathWarningScreen::Init(const ScreenConfigPtr& given) {
    ScreenOf::Init(given);
    const int kits = WalletManager::Instance().GetItemCount(ConsumableItemType::RepairKit);
    // One of the two continue buttons is visible: with a kit in stock the one that uses it,
    // otherwise the one that buys the repair.
    ContinueButton->Owner().SetActive(kits > 0);
    ContinueShop->Owner().SetActive(kits <= 0);
    MedKitCount->SetText(kits);
    MedKitPrice->SetText(util::GameUtil::DoubleToFormatedString(MedKit->CurrencyAmount));
    SetButtonsInteractable(true);
    elapsedTime = 0;
    TimeLeft->Owner().SetActive(GivesUpByItself());
    TimeLeft->Reset(1);
    TimeManager::Instance().StopForMenu();
}

void DeathWarningScreen::OnUpdate() {
    // The countdown stops while an overlay is open, such as the shop's offer of missing crystals.
    const bool isAsked = ScreenController()->OverlayCount() > 0;
    // Once the limit is passed this returns early, so GiveUp is called from here at most once per
    // Init.
    if (elapsedTime > kSecondsToGiveUp || isAsked) return;
    // Uses the world's frame time, not that of TimeManager, which Init has stopped for the menu.
    elapsedTime += engine::World::Current().FrameTime();
    // After 4 of the 10 seconds the bar stands at 0.6. It is updated even while hidden, when the
    // screen doesn't give up by itself.
    TimeLeft->Reset(std::max(0.0f, 1 - elapsedTime / kSecondsToGiveUp));
    if (elapsedTime > kSecondsToGiveUp && GivesUpByItself()) GiveUp();
}

// Outside a level the answer is no, and the screen waits for the player.
bool DeathWarningScreen::GivesUpByItself() {
    const LevelContext* level = LevelContext::Instance();
    return level && level->AutoEscapeMode();
}

void DeathWarningScreen::UseRepairKit() {
    UseRepairKitTransaction repair(kTellNow);
    // If the transaction is refused, the screen stays open and its buttons still work.
    if (TransactionDBManager::Instance().ApplyTransaction(repair)) End(true);
}

void DeathWarningScreen::BuyRepair() {
    const double price = MedKit->CurrencyAmount;
    UseRepairKitTransaction repair(price, kTellNow);
    if (TransactionDBManager::Instance().ApplyTransaction(repair)) return End(true);
    // Reached when the purchase failed. The overlay this may open holds the countdown, and the
    // player can try again afterwards.
    ShopOpener::OfferMissingCrystals(price);
}

void DeathWarningScreen::OnBackKey() {
    // The key follows the button, so it does nothing once End has disabled the buttons.
    if (GiveUpButton->Button().CanUse()) GiveUp();
}

void DeathWarningScreen::End(bool goOn) {
    // Locks the buttons before the callback, so that a second tap can't use another kit or change
    // the answer.
    SetButtonsInteractable(false);
    CallOnce(config->EndedCallback, goOn);
}

void DeathWarningScreen::SetButtonsInteractable(bool on) {
    for (const auto& button : {ContinueButton, ContinueShop, GiveUpButton}) button->SetInteractable(on);
}

}  // namespace velmora::ui
