/*
 * Connects the wheel with the wallet and the rules for free turns. OnSpinButton draws an entry,
 * books its reward and cost through WheelOfFortuneManager, keeps the reward in won and starts the
 * wheel; when the wheel reports its end, OnSpinEnded shows that reward and then resets the wheel.
 * While won is set, a booked reward still waits to be shown, and no other turn can start.
 */
#include "screens/gifts/WheelOfFortuneScreen.h"

#include <utility>

#include "core/Phase.h"
#include "engine/Platform.h"
#include "rules/GameContext.h"
#include "rules/WalletManager.h"
#include "rules/WheelOfFortuneManager.h"
#include "screens/friends/ServerFunctionalityContext.h"
#include "ui/ShopOpener.h"
#include "ui/TimerUI.h"

namespace velmora::ui {

REGISTER_COMPONENT(WheelOfFortuneScreen, Phase::Interface);

void WheelOfFortuneScreen::Fields(engine::FieldList& f) {
    MenuScreen::Fields(f);
    f.Required(FIELDS(Id, Timer, SpinButton, CostLabel, FriendsButton, SpinButtonFreeText, SpinButtonItemText,
                      Wheel, CostItemType, CostItemAmount, CostItemAmount_v2));
}

void WheelOfFortuneScreen::OnCreate() {
    MenuScreen::OnCreate();
    WhenTapped<&WheelOfFortuneScreen::OnSpinButton>(SpinButton, this);
    WhenTapped<&WheelOfFortuneScreen::OnFriendsButton>(FriendsButton, this);
    Wheel->SpinEnded.Add<&WheelOfFortuneScreen::OnSpinEnded>(this);
}

void WheelOfFortuneScreen::Reset() {
    MenuScreen::Reset();
    // Without the online context there is no friends screen to open, so the button is hidden.
    FriendsButton->Owner().SetActive(ServerFunctionalityContext::Instance() != nullptr);
    CostLabel->SetText(std::to_string(GetCostAmount()));
    UpdateTimer();
}

/// If the player leaves while the wheel turns, the reward isn't shown, but the counters are updated.
void WheelOfFortuneScreen::onObjectReleased(engine::Object& released) {
    MenuScreen::onObjectReleased(released);
    // Emptying won first makes sure that the same reward is not handled again later.
    if (const auto unseen = std::exchange(won, nullptr)) unseen->TakeAll();
}

int WheelOfFortuneScreen::GetCostAmount() const {
    return FeatureToggles::HasNewerEconomy() ? CostItemAmount_v2 : CostItemAmount;
}

void WheelOfFortuneScreen::UpdateTimer() {
    const WheelOfFortuneManager& wheel = WheelOfFortuneManager::Instance();
    const bool isFree = wheel.IsFreeSpinavailable(Id);
    SpinButtonFreeText->SetActive(isFree);
    SpinButtonItemText->SetActive(!isFree);
    Timer->Owner().SetActive(!isFree);
    // Runs on each update, so the button follows the countdown and the inventory. With a cost of 3
    // and 2 items in stock, it stays disabled until a turn is free.
    SpinButton->SetInteractable(isFree ||
                                WalletManager::Instance().GetItemCount(CostItemType) >= GetCostAmount());
    if (!isFree) Timer->SetText(TimerUI::Countdown(wheel.GetTimeTillNextFreeSpin(Id)));
}

void WheelOfFortuneScreen::OnSpinButton() {
    // Both checks are needed, because WheelUI::OnActivate sets the state to Stopped even if a
    // reward is still waiting.
    if (Wheel->State() != WheelUI::WheelUIState::Stopped || won) return;
    const WheelOfFortuneEntry& drawn = Wheel->Draw(engine::TheRandom().Float());
    // Resolved once, so that the booked reward and the one shown are the same. If there is none,
    // or the booking fails, the wheel doesn't turn.
    const auto reward = drawn.Reward.Given();
    if (!reward || !WheelOfFortuneManager::Instance().Spin(Id, *reward, CostItemType, GetCostAmount()))
        return;
    won = std::make_shared<PremiumRewardConfig>(Rewards{*reward},
                                                PremiumRewardConfig::IntroType::GenericReward);
    won->AddTransaction([] { WalletManager::Instance().NotifyInventoryChanged(); });  // for the spin's cost
    Wheel->SpinWheel(drawn);
}

void WheelOfFortuneScreen::OnFriendsButton() {
    if (auto* online = ServerFunctionalityContext::Instance()) online->OpenFriendsScreen();
}

void WheelOfFortuneScreen::OnSpinEnded() {
    // won is emptied here, so that leaving the screen afterwards doesn't take the reward a second
    // time.
    ShopOpener::ShowRewards(std::exchange(won, nullptr),
                            engine::Callback<>::Do(Wheel.Get(), [this] { Wheel->Reset(); }));
}

}  // namespace velmora::ui
