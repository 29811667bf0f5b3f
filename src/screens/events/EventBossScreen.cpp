/*
 * Holds what an event's boss screens share: the progress, the way into a fight and the reset.
 * Attack either opens the friends screen or offers a refill, which BuyEnergy carries out once the
 * player agrees. OnReset asks in the same way before ResetProgress, which then has the bosses
 * updated through UpdateBosses.
 */
#include "screens/events/EventBossScreen.h"

#include "actions/EventRewardTransactions.h"
#include "core/DateTimeUtil.h"
#include "engine/Platform.h"
#include "gamedb/TransactionDBManager.h"
#include "gamedb/model/Inventory.h"
#include "gamedb/model/Statistics.h"
#include "rules/WalletManager.h"
#include "ui/ShopOpener.h"
#include "ui/TimerUI.h"

using engine::Callback;
using velmora::transaction::TransactionDBManager;

namespace velmora::ui {

int EventBossScreen::Progress() const {
    return TransactionDBManager::Instance().Statistics().eventProgress.getEventProgress(Event().Id);
}

// ---- the fight ----

void EventBossScreen::Attack() {
    const float energy = TransactionDBManager::Instance().Inventory().energy.GetEnergyCount(
        Event().EnergyType(), engine::TheClock().UtcNow());
    // This only checks the energy and takes none. The count can be a fraction: 4.9 isn't enough
    // for a price of 5.
    if (energy < static_cast<float>(Event().EnergyAmount())) return OfferEnergy();
    OpenEventScreen(config->EventConfig, FriendsScreen);
}

void EventBossScreen::OfferEnergy() {
    Ask(NotEnoughEnergy, Callback<>::Of<&EventBossScreen::BuyEnergy>(this),
        {.Text = std::to_string(RefillEnergy), .Price = 1.0 * RefillCrystals});
}

void EventBossScreen::BuyEnergy() {
    const EnergyTypes type = Event().EnergyType();
    // If the transaction fails, no reward is shown.
    if (!TransactionDBManager::Instance().ApplyTransaction(transaction::RefillEnergyTransaction(
            RefillCrystals, type, RefillEnergy, engine::TheClock().UtcNow())))
        return;
    const auto bought = std::make_shared<PremiumRewardConfig>(Rewards{{type, 1.0 * RefillEnergy}});
    // The transaction above has already taken the crystals; this only announces it.
    bought->AddTransaction([] { WalletManager::Instance().NotifyCrystalsDecreased(); });
    ShopOpener::ShowRewards(bought, {});
}

// ---- back to the first boss ----

void EventBossScreen::UpdateReset() {
    const auto& progress = TransactionDBManager::Instance().Statistics().eventProgress;
    const engine::DateTime now = engine::TheClock().LocalNow();
    const bool isAllowed = progress.CanResetProgress(Event().Id, now);
    ResetTimer->Owner().SetActive(!isAllowed);
    ResetText->SetActive(isAllowed);
    ResetButton->SetInteractable(isAllowed);
    // After a reset, the next one is possible from the following day, so the countdown runs from
    // the last reset's day.
    if (!isAllowed)
        ResetTimer->SetText(
            TimerUI::Countdown(util::DateTimeUtil::TimeToNextDay(progress.GetLastReset(Event().Id))));
}

void EventBossScreen::OnReset() {
    // A progress of 1 is the first stop, where there is nothing to reset.
    if (Progress() > 1) Ask(ResetWarning, Callback<>::Of<&EventBossScreen::ResetProgress>(this));
}

void EventBossScreen::ResetProgress() {
    // The reset is recorded by local day, on the same clock that UpdateReset checks against.
    transaction::ResetEventProgressTransaction reset(
        Event().Id, util::DateTimeUtil::GetDayDateTime(engine::TheClock().LocalNow()));
    if (TransactionDBManager::Instance().ApplyTransaction(reset)) UpdateBosses();
}

}  // namespace velmora::ui
