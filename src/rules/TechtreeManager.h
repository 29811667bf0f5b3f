#pragma once

// What can be researched, what the finished research improves, and what is being researched. Each of the
// three categories researches one entry at a time.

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
    /// Also notifies the listeners of BoostManager, since research changes boosted values.
    void NotifyTechtreeUpdated();

    const TechtreeEntryConfig* GetById(const std::string& id) const;
    const Entries& GetByType(TechTreeModifierType type) const;

    /// What the player's research contributes to a boosted value, see BoostHelper. It is always their own
    /// research, even while a friend's ship is flown.
    double GetBoostValue(BoostQueryType query) const;
    double GetCurrentValue(TechTreeModifierType type, const transaction::db::ShipData& shipData) const;

    /// The name of the category's timer in the player's data.
    static const std::string& TimerOf(ResearchCategory category);
    /// What the category works on, or has completed; none when it is free.
    const TechtreeEntryConfig* GetResearched(ResearchCategory category,
                                             const transaction::db::Statistics& statistics) const;
    /// What the player does with the entry now.
    ResearchState GetState(const TechtreeEntryConfig& entry) const;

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
    /// Of all categories. More than two weeks count as if nothing were researched.
    engine::TimeSpan TimeToNextResearch(const transaction::db::Statistics& statistics,
                                        engine::DateTime now) const;

private:
    std::vector<std::shared_ptr<const TechtreeEntryConfig>> configs;
    std::unordered_map<std::string, const TechtreeEntryConfig*> configLookup;
    std::vector<Entries> modifierTypeLookup;  // by type
};

}  // namespace velmora
