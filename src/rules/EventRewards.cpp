/*
 * Works out a reward, adds it to a transaction and returns it only if the database accepts that
 * transaction. How far the player has come is read from the database each time, so a successful
 * booking moves the next call on.
 */
#include "rules/EventRewards.h"

#include "actions/EventRewardTransactions.h"
#include "core/config/events/EventConfig.h"
#include "gamedb/TransactionDBManager.h"
#include "gamedb/model/Statistics.h"

using velmora::transaction::TransactionDBManager;

namespace velmora::EventRewards {

namespace {

int TakenSteps(const EventConfig& event) {
    return TransactionDBManager::Instance().Statistics().events.GetTakenReward(event.Id);
}

}  // namespace

const EventReward* Next(const EventConfig& event) { return event.GetReward(TakenSteps(event)); }

std::optional<Rewards> TakeNext(const EventConfig& event) {
    const EventReward* next = Next(event);
    if (!next) return std::nullopt;
    // GetRewards swaps parts the player already has in full for tokens, so the result depends on
    // the ship data before this booking.
    Rewards rewards = RewardsOf(next->GetRewards(TransactionDBManager::Instance().ShipData()));
    transaction::TakeEventRewardTransaction_v2 taken(event.Id, event.Id, TakenSteps(event));
    taken.SetUsedTokens(event.Token, next->NeededTokens);
    transaction::AddTo(taken, rewards);
    if (!TransactionDBManager::Instance().ApplyTransaction(taken)) return std::nullopt;
    return rewards;
}

std::optional<Rewards> OpenTreasure(const EventConfig& event) {
    const int progress =
        TransactionDBManager::Instance().Statistics().eventProgress.getEventProgress(event.Id);
    // Progress counts from 1 but map entries from 0: progress 3 looks up entry 2. The transaction
    // below gets the uncounted-down progress.
    const EventMapEntry* stop = event.EventMap ? event.EventMap->GetEntry(progress - 1) : nullptr;
    if (!stop || stop->Type != EventMapEntryTypes::RewardBox) return std::nullopt;
    Rewards rewards = RewardsOf(stop->Rewards);
    transaction::OpenEventMapChestTransaction opened(event.Id, progress);
    transaction::AddTo(opened, rewards);
    if (!TransactionDBManager::Instance().ApplyTransaction(opened)) return std::nullopt;
    return rewards;
}

}  // namespace velmora::EventRewards
