/*
 * Indexes the research entries by id and by modifier type, sums up what the player's levels
 * contribute to a boost, and reads from the timers in Statistics what is being researched. A
 * category counts as busy as long as its timer has an entry, even after the time has run out, and
 * the timer's id names the entry. The state of a research is therefore never kept here but derived
 * on each call. Most queries take the statistics and the time from the caller, whereas GetState
 * and GetBoostValue fetch the player's current data themselves.
 */
#include "rules/TechtreeManager.h"

#include <algorithm>

#include "actions/Notifications.h"
#include "actions/ResearchTransactions.h"
#include "core/config/AsyncConfigLoader.h"
#include "core/config/research/TechtreeEntryConfig.h"
#include "core/config/research/TechtreeQueryUtil.h"
#include "engine/EnumNames.h"
#include "engine/Platform.h"
#include "gamedb/TransactionDBManager.h"
#include "gamedb/model/ShipData.h"
#include "gamedb/model/Statistics.h"
#include "rules/BoostManager.h"

namespace velmora {

using engine::DateTime;
using engine::TimeSpan;
using transaction::db::Statistics;

namespace {

constexpr ResearchCategory kCategories[] = {ResearchCategory::DefenseResearch,
                                            ResearchCategory::LeadershipResearch,
                                            ResearchCategory::OffenseResearch};

/// An update of the game may have removed the entry that is being researched, or moved it to another
/// category. It could never be claimed and would block the category, so its timer is cleared.
void ClearStaleTimers(const TechtreeManager& manager) {
    auto& database = transaction::TransactionDBManager::Instance();
    for (const ResearchCategory category : kCategories) {
        // Fetched again for each category, so that the check sees the data as the previous
        // transaction left it.
        const Statistics& statistics = database.Statistics();
        const TechtreeEntryConfig* entry = manager.GetResearched(category, statistics);
        // A missing entry alone proves nothing, since GetResearched also returns null for a free
        // category. Only a running timer without a matching entry is stale.
        if (!manager.IsResearching(category, statistics) || (entry && entry->Category == category)) continue;
        const std::string& timer = TechtreeManager::TimerOf(category);
        // Taken from the timer instead of the clock, so the claim carries the time at which the
        // research ends even if it is still running: started at 10:00 for two hours, it is claimed
        // as of 12:00.
        const DateTime end = statistics.timers.GetStartTime(timer) + statistics.timers.GetDuration(timer);
        database.ApplyTransaction(
            transaction::ClaimResearchTransaction(timer, statistics.timers.GetId(timer), end));
    }
}

}  // namespace

TechtreeManager::TechtreeManager() {
    Notify().TechtreeUpdated.Add<&TechtreeManager::NotifyTechtreeUpdated>(this);
}

TechtreeManager::~TechtreeManager() = default;

engine::Routine TechtreeManager::InitCo() {
    AsyncConfigLoader<TechtreeEntryConfig> loader;
    co_await loader.LoadCo();
    configs.clear(), configLookup.clear(), modifierTypeLookup.clear();
    for (const auto& config : loader.Found()) {
        configs.push_back(config);
        configLookup.emplace(config->Id, config.get());
        const auto type = static_cast<size_t>(config->Type);
        // Grows the table up to the highest type met. With 3 lists, type 5 makes it 6, and the
        // types in between get empty lists.
        if (modifierTypeLookup.size() <= type) modifierTypeLookup.resize(type + 1);
        Entries& entries = modifierTypeLookup[type];
        // An id is listed once per type, or GetCurrentValue would add its value twice.
        if (std::ranges::find(entries, config->Id, &TechtreeEntryConfig::Id) == entries.end())
            entries.push_back(config.get());
    }
    // Has to come after the loop: with configLookup still empty, every running research would look
    // like a removed one and lose its timer.
    ClearStaleTimers(*this);
}

void TechtreeManager::NotifyTechtreeUpdated() {
    TechtreeUpdated();
    BoostManager::Instance().NotifyUpdatedBoosts();
}

const TechtreeEntryConfig* TechtreeManager::GetById(const std::string& id) const {
    const auto found = configLookup.find(id);
    return found == configLookup.end() ? nullptr : found->second;
}

const TechtreeManager::Entries& TechtreeManager::GetByType(TechTreeModifierType type) const {
    static const Entries none;
    const auto index = static_cast<size_t>(type);
    // Types above the highest loaded one have no list, so they share the empty one.
    return index < modifierTypeLookup.size() ? modifierTypeLookup[index] : none;
}

double TechtreeManager::GetBoostValue(BoostQueryType query) const {
    const TechTreeModifierType type = TechtreeQueryUtil::Resolve(query);
    if (type == TechTreeModifierType::None) return 0;
    return GetCurrentValue(type, transaction::TransactionDBManager::Instance().ShipData());
}

double TechtreeManager::GetCurrentValue(TechTreeModifierType type,
                                        const transaction::db::ShipData& shipData) const {
    double sum = 0;
    for (const TechtreeEntryConfig* entry : GetByType(type))
        sum += entry->GetLevelValue(entry->GetLevel(shipData));
    return sum;
}

/// Returns static strings, since this is called in every frame.
const std::string& TechtreeManager::TimerOf(ResearchCategory category) {
    // Indexed by the numeric value of the category, so the names must stay in the order of the
    // enum.
    static const std::string names[] = {std::string(engine::EnumName(ResearchCategory::OffenseResearch)),
                                        std::string(engine::EnumName(ResearchCategory::DefenseResearch)),
                                        std::string(engine::EnumName(ResearchCategory::LeadershipResearch))};
    return names[static_cast<size_t>(category)];
}

const TechtreeEntryConfig* TechtreeManager::GetResearched(ResearchCategory category,
                                                          const Statistics& statistics) const {
    // A timer that was cleared keeps its id.
    return IsResearching(category, statistics) ? GetById(statistics.timers.GetId(TimerOf(category)))
                                               : nullptr;
}

ResearchState TechtreeManager::GetState(const TechtreeEntryConfig& entry) const {
    const Statistics& statistics = transaction::TransactionDBManager::Instance().Statistics();
    // Compares addresses, so the entry must be the object that configLookup holds; a copy with the
    // same id would count as not researched.
    if (GetResearched(entry.Category, statistics) != &entry) return ResearchState::None;
    const bool isComplete = HasCompletedResearch(entry.Category, statistics, engine::TheClock().UtcNow());
    return isComplete ? ResearchState::Complete : ResearchState::Researching;
}

bool TechtreeManager::IsResearching(ResearchCategory category, const Statistics& statistics) const {
    return statistics.timers.HasEntry(TimerOf(category));
}

bool TechtreeManager::IsResearchimg(const Statistics& statistics) const {
    return std::ranges::any_of(
        kCategories, [&](ResearchCategory category) { return IsResearching(category, statistics); });
}

bool TechtreeManager::HasCompletedResearch(ResearchCategory category, const Statistics& statistics,
                                           DateTime now) const {
    // The timer is checked first, so a free category never counts as completed. A research is
    // complete at the very moment when no time is left.
    return IsResearching(category, statistics) &&
           statistics.timers.GetTimeLeft(TimerOf(category), now) <= TimeSpan();
}

bool TechtreeManager::HasCompletedResearch(const Statistics& statistics, DateTime now) const {
    return std::ranges::any_of(kCategories, [&](ResearchCategory category) {
        return HasCompletedResearch(category, statistics, now);
    });
}

TimeSpan TechtreeManager::TimeToNextResearch(ResearchCategory category, const Statistics& statistics,
                                             DateTime now) const {
    // The maximum lets a free category drop out when the smallest span is chosen. A completed
    // research gives zero or less.
    return IsResearching(category, statistics) ? statistics.timers.GetTimeLeft(TimerOf(category), now)
                                               : TimeSpan::Max();
}

TimeSpan TechtreeManager::TimeToNextResearch(const Statistics& statistics, DateTime now) const {
    TimeSpan next = TimeSpan::Max();
    for (const ResearchCategory category : kCategories)
        next = std::min(next, TimeToNextResearch(category, statistics, now));
    // With 3 hours, 20 days and a free category the result is 3 hours; with 20 days alone it is
    // the maximum. Exactly 14 days are still returned as they are.
    return next > TimeSpan::FromDays(14) ? TimeSpan::Max() : next;
}

}  // namespace velmora
