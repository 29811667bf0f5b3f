#pragma once

// What can be researched, what the finished research improves, and whether some is going on. Each of the
// three fields of research works on one thing at a time.

#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

#include "core/BoostTypes.h"
#include "core/TechtreeTypes.h"
#include "engine/Callback.h"
#include "engine/Routine.h"
#include "engine/Time.h"
#include "rules/Manager.h"

namespace velmora {

class TechtreeEntryConfig;
namespace transaction::db {
class ShipData;
class Statistics;
}  // namespace transaction::db

/// A completed research waits for the player to claim it.
enum class ResearchState { None, Researching, Complete };

class TechtreeManager : public Manager<TechtreeManager> {
public:
    using Entries = std::vector<const TechtreeEntryConfig*>;

    TechtreeManager();
    ~TechtreeManager() override;
    engine::Routine InitCo();

    engine::Event<> TechtreeUpdated;
    /// Boosted values have changed, too.
    void NotifyTechtreeUpdated();

    const TechtreeEntryConfig* GetById(const std::string& id) const;
    const Entries& GetByType(TechTreeModifierType type) const;

    /// What the player's research contributes to a boosted value, see BoostHelper. It is their own, also on a
    /// friend's ship.
    double GetBoostValue(BoostQueryType query) const;
    double GetCurrentValue(TechTreeModifierType type, const transaction::db::ShipData& shipData) const;

    /// The category's name among the player's timers.
    static const std::string& TimerOf(ResearchCategory category);
    /// What the category works on, or has completed; none when it is free.
    const TechtreeEntryConfig* GetResearched(ResearchCategory category,
                                             const transaction::db::Statistics& statistics) const;
    ResearchState GetState(const TechtreeEntryConfig& entry, const transaction::db::Statistics& statistics,
                           engine::DateTime now) const;

    /// Also true when it is completed, until the player claims it.
    bool IsResearching(ResearchCategory category, const transaction::db::Statistics& statistics) const;
    bool IsResearchimg(const transaction::db::Statistics& statistics) const;  // in any category
    bool HasCompletedResearch(ResearchCategory category, const transaction::db::Statistics& statistics,
                              engine::DateTime now) const;
    bool HasCompletedResearch(const transaction::db::Statistics& statistics, engine::DateTime now) const;
    /// The longest span when nothing is researched.
    engine::TimeSpan TimeToNextResearch(ResearchCategory category,
                                        const transaction::db::Statistics& statistics,
                                        engine::DateTime now) const;
    /// Of all categories. More than two weeks count as nothing to wait for.
    engine::TimeSpan TimeToNextResearch(const transaction::db::Statistics& statistics,
                                        engine::DateTime now) const;

private:
    std::vector<std::shared_ptr<const TechtreeEntryConfig>> configs;
    std::unordered_map<std::string, const TechtreeEntryConfig*> configLookup;
    std::vector<Entries> modifierTypeLookup;  // by type
};

}  // namespace velmora
