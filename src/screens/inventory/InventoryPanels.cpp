/*
 * Gives each panel of the inventory its own rules on top of InventorySubUI: when an item can
 * start, what is left of a running effect, and what using the item does. A time warp hands its
 * item to another lifecycle state, while the other panels apply theirs at once and then call
 * Closed. The doublers have a second way in, the advertisement, which books through the same
 * function as an item.
 */
#include "screens/inventory/InventoryPanels.h"

#include "actions/FightItemTransactions.h"
#include "core/Phase.h"
#include "core/config/boosts/TemporaryBoostConfig.h"
#include "core/lifecycle/Lifecycle.h"
#include "core/scene/InterSceneContext.h"
#include "core/texts/GameUtil.h"
#include "engine/Numbers.h"
#include "gamedb/TransactionDBManager.h"
#include "level/BountyRushContext.h"
#include "level/HyperDriveContext.h"
#include "rules/BoostHelper.h"
#include "rules/BoostManager.h"
#include "rules/FightTime.h"
#include "rules/OfflineEarnings.h"
#include "rules/WalletManager.h"
#include "ui/TimerUI.h"

using velmora::transaction::TransactionDBManager;

namespace velmora::ui {

REGISTER_COMPONENT(InventoryTimeWarpUI, Phase::Interface);
REGISTER_COMPONENT(InventoryHyperDriveUI, Phase::Interface);
REGISTER_COMPONENT(InventoryTemporaryBoostUI, Phase::Interface);
REGISTER_COMPONENT(InventoryBountyRushUI, Phase::Interface);

// ---- time warp ----

std::string InventoryTimeWarpUI::StoryOf(ConsumableItemType item) const {
    // The three values must keep the order of the placeholders in the Preview text.
    const OfflineEarnings earnings(item);
    return util::GameUtil::FillPlaceholders(
        Preview.LocalizedText(),
        {std::to_string(earnings.TravelledSectors()), std::to_string(earnings.BossWins().size()),
         util::GameUtil::DoubleToFormatedString(earnings.Credits())});
}

void InventoryTimeWarpUI::Use(ConsumableItemType item) {
    if (WalletManager::Instance().GetItemCount(item) <= 0) return;
    // Nothing is taken from the wallet here. The item travels in the context, so it has to be set
    // before the state is switched.
    util::InterSceneContext::Instance().Set(util::SceneKeys::UseTimewarp, item);
    Lifecycle::Instance().switchState(LifecycleState::TimeWarp);
}

// ---- hyper drive ----

bool InventoryHyperDriveUI::CanStart() const { return Held() <= 0 || !HyperDriveContext::IsRunning(); }

std::string InventoryHyperDriveUI::WhatIsLeft() const {
    const HyperDriveContext* drive = HyperDriveContext::Instance();
    // Without a hyper drive context the time counts as 0, and 0 gives an empty text instead of a
    // countdown.
    const float seconds = drive ? drive->SecondsLeft() : 0;
    return seconds > 0 ? TimerUI::Countdown(engine::TimeSpan::FromSeconds(seconds)) : std::string();
}

void InventoryHyperDriveUI::Use(ConsumableItemType item) {
    BoostManager::UseHyperDrive(item);
    Closed();
}

// ---- double credits and damage ----

namespace {

bool BookBoost(TemporaryBoostType boost, ConsumableItemType item, double seconds, bool adWatched) {
    // Fetched once ahead of the branch, so that whichever transaction is booked receives the time
    // fought so far.
    const float fought = FightTime::SwapTimePassed();
    TransactionDBManager& database = TransactionDBManager::Instance();
    if (boost == TemporaryBoostType::Credits_x2)
        return database.ApplyTransaction(
            transaction::UseDoubleCreditsItemTransaction(item, seconds, adWatched, fought, kTellNow));
    return database.ApplyTransaction(
        transaction::UseDoubleMGDamageItemTransaction(item, seconds, adWatched, fought, kTellNow));
}

}  // namespace

void InventoryTemporaryBoostUI::OnActivate() {
    InventorySubUI::OnActivate();
    if (!WatchButton) return;
    // The handler holds copies of the type and the duration, taken on activation, so it doesn't
    // need the panel when the reward is booked. A duration of 0 refuses the reward before any
    // transaction, and None stands for the item because the advertisement pays.
    WatchButton->SetRewardHandler({.Book = [boost = BoostType, seconds = SecondsForAd()] {
        return seconds > 0 && BookBoost(boost, ConsumableItemType::None, seconds, true);
    }});
    Listen<&InventoryTemporaryBoostUI::OnAdClosed>(WatchButton->AdClosed);
}

double InventoryTemporaryBoostUI::SecondsForAd() const {
    const TemporaryBoostConfig* boost = BoostManager::Instance().GetConfig(BoostType);
    // The config counts in minutes: 30 would become 1800 seconds before SecondsOfDoubler works out
    // the final duration. A boost without a config yields 0, which the reward handler turns down.
    return boost ? BoostManager::SecondsOfDoubler(BoostType, boost->WatchDurationMinutes * 60) : 0;
}

std::string InventoryTemporaryBoostUI::WhatIsLeft() const {
    const double seconds = BoostManager::Instance().GetRemainingTime(BoostType);
    return seconds > 0 ? TimerUI::Countdown(engine::TimeSpan::FromSeconds(seconds)) : std::string();
}

void InventoryTemporaryBoostUI::ShowState() {
    InventorySubUI::ShowState();
    // The same remaining time that WhatIsLeft reads decides between the two texts, so the offer to
    // extend goes with a visible countdown.
    const bool isRunning = BoostManager::Instance().GetRemainingTime(BoostType) > 0;
    ExtendText->SetActive(isRunning);
    ActivateText->SetActive(!isRunning);
}

void InventoryTemporaryBoostUI::Use(ConsumableItemType item) {
    // The item supplies only the duration; which boost is booked depends on the panel's own
    // BoostType. For an item without a boost entry nothing is booked, but Closed is still called.
    if (const auto boost = BoostManager::Instance().LookupConsumbaleBoostTypeAndDuration(item))
        BookBoost(BoostType, item, boost->Duration.Seconds(), false);
    Closed();
}

// ---- bounty rush ----

bool InventoryBountyRushUI::CanStart() const { return !BountyRushContext::Instance().IsActive(); }

// A bounty rush is measured in rushes left and not in time, so the text is a plain number, or
// empty at 0.
std::string InventoryBountyRushUI::WhatIsLeft() const {
    const int rushes = BountyRushContext::Instance().RushCount();
    return rushes > 0 ? std::to_string(rushes) : std::string();
}

void InventoryBountyRushUI::Use(ConsumableItemType item) {
    constexpr double kBosses = 5;
    // Five is the base before boosts: a boost that doubled it would give 10. The boosted value is
    // a double, so it is made a whole number for the transaction.
    const int rushes =
        engine::ToInteger<int>(BoostHelper::CalculateBoostedValue(kBosses, BoostQueryType::BountyRushCount));
    TransactionDBManager::Instance().ApplyTransaction(transaction::UseBountyRushTransaction(item, rushes));
    Closed();
}

}  // namespace velmora::ui
