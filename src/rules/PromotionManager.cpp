/*
 * Starts and ends promotions and answers which of them run. InitCo loads the configurations, while
 * the running state lives in the player's database and is changed here only through transactions.
 * CheckActivePromotion does both the ending and the starting; it is called after a purchase, for
 * example, or by WatchTheTime when a promotion's time is over. Queries for running promotions join
 * both sources by id, so a stored promotion without a configuration counts as not running.
 */
#include "rules/PromotionManager.h"

#include <algorithm>

#include "actions/ProfileTransactions.h"
#include "core/config/AsyncConfigLoader.h"
#include "core/config/GlobalConfig.h"
#include "core/config/shop/PremiumShopItemConfig.h"
#include "core/config/shop/PromotionConfig.h"
#include "core/time/TimeManager.h"
#include "gamedb/TransactionDBManager.h"
#include "rules/GameProgressManager.h"

namespace velmora {

using engine::DateTime;
using transaction::TransactionDBManager;

namespace {

const transaction::db::Inventory::Promo& Stored() {
    return TransactionDBManager::Instance().Inventory().promo;
}

}  // namespace

engine::Routine PromotionManager::InitCo() {
    AsyncConfigLoader<PromotionConfig> loader;
    co_await loader.LoadCo();
    promotionConfigs = loader.Found();
    co_await engine::EndOfFrame{};
    co_await engine::EndOfFrame{};
}

void PromotionManager::Initialize() {
    // Initialize is called again when the game restarts in the same process.
    const auto watch = engine::Callback<float>::Of<&PromotionManager::WatchTheTime>(this);
    // Removing it first keeps a single registration, however often this runs.
    TimeManager::Instance().RemoveRealtimeCallback(watch);
    TimeManager::Instance().AddRealtimeCallback(watch);
}

void PromotionManager::WatchTheTime(float) {
    const TransactionDBManager& database = TransactionDBManager::Instance();
    // Only expiry is tested on each call. Start and stop conditions are evaluated once something
    // has expired, or when other code calls CheckActivePromotion.
    if (database.IsReady() && !database.IsDiskFull() && HasExpired()) CheckActivePromotion();
}

// ---- starting and ending ----

void PromotionManager::CheckActivePromotion() {
    // Ending comes first, so a promotion that ends here frees its group for one that starts below.
    const bool ended = EndPromotions();
    const bool started = StartPromotions();  // also one that has just ended
    if (ended || started) PromotionsUpdated();
}

bool PromotionManager::HasExpired() const {
    return std::ranges::any_of(promotionConfigs, [this](const auto& config) { return HasExpired(*config); });
}

bool PromotionManager::HasExpired(const PromotionConfig& promotion) const {
    // A Duration of 0 or less means no time limit, so the stored end isn't looked at.
    const PromotionState* state = promotion.Duration > 0 ? GetPromotionState(promotion.Id) : nullptr;
    return state && state->End < engine::TheClock().UtcNow();
}

// A stop condition alone isn't enough while the start condition holds: StartPromotions would start
// the promotion again right away. Expiry has no such test, so an expired promotion may begin a new
// period in the same check.
bool PromotionManager::MustEnd(const PromotionConfig& promotion) const {
    return HasExpired(promotion) || (promotion.HasStopCondition && promotion.StopCondition.Evaluate() &&
                                     !promotion.Condition.Evaluate());
}

bool PromotionManager::EndPromotions() {
    bool changed = false;
    for (const auto& config : promotionConfigs) {
        if (!GetPromotionState(config->Id) || !MustEnd(*config)) continue;
        changed |= TransactionDBManager::Instance().ApplyTransaction(
            transaction::DeactivatePromoTransaction(config->Id, engine::TheClock().UtcNow()));
    }
    return changed;
}

bool PromotionManager::IsGroupBusy(const PromotionConfig& promotion) const {
    return promotion.Group != PromotionGroup::None &&
           std::ranges::any_of(promotionConfigs, [&](const auto& other) {
               return other->Group == promotion.Group && GetPromotionState(other->Id);
           });
}

bool PromotionManager::StartPromotions() {
    // All are chosen before the first one starts, since their conditions can refer to each other.
    std::vector<std::shared_ptr<PromotionConfig>> next;
    for (const auto& config : promotionConfigs)
        if (!GetPromotionState(config->Id) && config->Condition.Evaluate()) next.push_back(config);
    bool changed = false;
    for (const auto& config : next) {
        // Tested again because the list was chosen beforehand: if two of a group are in it, the
        // first in loading order starts and the second finds the group busy.
        if (GetPromotionState(config->Id) || IsGroupBusy(*config)) continue;
        const DateTime start = engine::TheClock().UtcNow();
        const DateTime end =
            config->Duration > 0 ? start + engine::TimeSpan::FromSeconds(config->Duration) : DateTime();
        changed |= TransactionDBManager::Instance().ApplyTransaction(
            transaction::ActivatePromoTransaction(config->Id, start, end));
    }
    return changed;
}

// ---- queries ----

std::vector<PromotionManager::PromotionState> PromotionManager::ActivePromotions() const {
    std::vector<PromotionState> active;
    // Comparing addresses drops states without a configuration, and a repeated id after its first
    // entry. This needs Active() to refer to the same container here and in GetPromotionState.
    for (const PromotionState& state : Stored().Active())
        if (GetPromotionState(state.PromotionId) == &state) active.push_back(state);
    return active;
}

const PromotionManager::PromotionState* PromotionManager::GetPromotionState(const std::string& id) const {
    const auto& active = Stored().Active();
    const auto found = std::ranges::find(active, id, &PromotionState::PromotionId);
    return found != active.end() && GetById(id) ? &*found : nullptr;
}

std::shared_ptr<PromotionConfig> PromotionManager::GetById(std::string_view id) const {
    for (const auto& config : promotionConfigs)
        if (config->Id == id) return config;
    return nullptr;
}

int PromotionManager::GetPromotionCount() const { return Stored().GetPromotionCount(); }
int PromotionManager::GetPromotionCount(const PromotionConfig& promotion) const {
    return Stored().GetPromotionCount(promotion.Id);
}
DateTime PromotionManager::GetPromotionTime(const PromotionConfig& promotion) const {
    return Stored().GetPromotionTime(promotion.Id);
}

std::shared_ptr<PremiumShopItemConfig> PromotionManager::IsExchanged(
    const std::shared_ptr<PremiumShopItemConfig>& item) const {
    // Items are compared by identity, not by id. The first match wins, and a replacement isn't
    // exchanged again.
    for (const PromotionState& state : ActivePromotions()) {
        // GetById can't return null here, as ActivePromotions lists only promotions with a
        // configuration; promotionConfigs keeps that object alive during the loop.
        for (const auto& exchange : GetById(state.PromotionId)->ExchangedPremiumItems)
            if (exchange.Original == item) return exchange.Replacement;
    }
    return item;
}

bool PromotionManager::CanShowPopupToday() const {
    return !ActivePromotions().empty() &&
           GameProgressManager::Instance().HighestSector() >=
               GlobalConfig::Instance().PromoConfig.UnlockSector &&
           Stored().DontShowPopupToday.Date() != engine::TheClock().LocalNow().Date();
}

void PromotionManager::SetDontShowPopupToday(bool dontShow) {
    // Turning it off stores the local time, whose date CanShowPopupToday compares with today's, so
    // the block lifts itself after midnight. With false a default DateTime is stored, which
    // doesn't match today.
    TransactionDBManager::Instance().ApplyTransaction(
        transaction::MarkPromoPopupTransaction(dontShow ? engine::TheClock().LocalNow() : DateTime()));
}

}  // namespace velmora
