/*
 * Loads the event configurations once and answers lookups from that list. InitCo has to finish
 * first: until then GetById finds nothing and HasUntakenRewards is false.
 */
#include "rules/EventConfigManager.h"

#include <algorithm>

#include "core/config/AsyncConfigLoader.h"
#include "core/config/events/EventConfig.h"
#include "gamedb/TransactionDBManager.h"
#include "gamedb/model/Statistics.h"
#include "rules/WalletManager.h"

namespace velmora {

engine::Routine EventConfigManager::InitCo() {
    AsyncConfigLoader<EventConfig> loader;
    co_await loader.LoadCo();
    eventConfigs = loader.Found();
    co_await engine::EndOfFrame{};
}

std::shared_ptr<EventConfig> EventConfigManager::GetById(std::string_view id) const {
    const auto found = std::ranges::find(eventConfigs, id, [](const auto& event) { return event->Id; });
    return found == eventConfigs.end() ? nullptr : *found;
}

bool EventConfigManager::HasUntakenRewards() const {
    const auto& statistics = transaction::TransactionDBManager::Instance().Statistics();
    return std::ranges::any_of(eventConfigs, [&](const auto& event) {
        if (!event->Rewards || !event->IsActive()) return false;
        const auto& rewards = event->Rewards->RewardList;
        // The taken reward number serves as the index of the next one: after 2 taken, rewards[2]
        // is checked. Once it reaches the list's size, the event has nothing left and the size
        // check keeps the access in range.
        const auto next = static_cast<size_t>(statistics.events.GetTakenReward(event->Id));
        return next < rewards.size() &&
               WalletManager::Instance().GetItemCount(event->Token) >= rewards[next].NeededTokens;
    });
}

}  // namespace velmora
