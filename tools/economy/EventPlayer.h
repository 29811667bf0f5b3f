#pragma once

// Simulates the part of a player's day that is spent on timed events and research. The player fights the
// event's bosses as long as the ship is strong enough, then starts again from the first one, opens treasures
// and the event's chest, and always starts the cheapest research, new kinds first. The transactions are the
// game's own; fights are only calculated. Mineral chests aren't opened: their keys are won by chance, and
// would come on top of these results.

#include "SimulatedPlayer.h"
#include "actions/EventFightTransactions.h"
#include "actions/EventRewardTransactions.h"
#include "core/DateTimeUtil.h"
#include "core/config/events/EventConfig.h"
#include "core/config/research/TechtreeEntryConfig.h"
#include "gamedb/model/Inventory.h"
#include "gamedb/model/ShipData.h"
#include "level/EventLevelContext.h"
#include "rules/EventConfigManager.h"
#include "rules/EventRewards.h"
#include "rules/ResearchBookings.h"

namespace velmora {

class EventPlayer {
public:
    EventPlayer(Installation& game, SimulatedPlayer& player) : game(game), player(player) {
        RunToEnd(EventConfigManager::Instance().InitCo());
        player.AtEvents = [this](double seconds) { return Play(seconds); };
    }

    /// One week of an event.
    struct Week {
        std::string event;
        int fights = 0, farthest = 0, strongest = 0;
        int keys = 0, researches = 0;
        double standstill = 0;  // the longest time without research, for lack of minerals
    };
    std::vector<Week> weeks;
    double untilFirstResearch = -1;  // seconds of play in the second dimension

private:
    double Play(double seconds) {
        if (GameProgressManager::Instance().Dimension() < 2) return 0;
        BeginWeek();
        const double start = player.PlayTime();
        Research();
        while (player.PlayTime() - start < seconds && FightNext()) {
            player.ledger.Note("event map");
            Research();
        }
        return player.PlayTime() - start;
    }

    void BeginWeek() {
        for (const auto& config : EventConfigManager::Instance().EventConfigs())
            if (config->IsActive()) event = config;
        if (weeks.empty()) lastResearch = game.clock.UtcNow();
        if (weeks.empty() || weeks.back().event != event->Id) weeks.push_back({event->Id});
    }

    int Progress() const { return game.database.Statistics().eventProgress.getEventProgress(event->Id); }

    /// False when the player can't fight or win anything more today.
    bool FightNext() {
        constexpr double openingAChest = 6, enough = 0.65;  // enough: the least StrengthAgainstBoss to fight
        while (EventRewards::TakeNext(*event)) player.Spend(openingAChest);
        player.ledger.Note("event chests");
        const EventMapEntry* next = event->EventMap->GetEntry(Progress() - 1);
        if (next && next->Type == EventMapEntryTypes::RewardBox) {
            player.Spend(openingAChest);
            return EventRewards::OpenTreasure(*event).has_value();
        }
        if (!next || SensiblePlayer::StrengthAgainstBoss(next->BossSector) < enough) return GoBack();
        const float energy =
            game.database.Inventory().energy.GetEnergyCount(event->EnergyType(), game.clock.UtcNow());
        if (energy < static_cast<float>(event->EnergyAmount())) return false;
        Beat(*next);
        return true;
    }

    void Beat(const EventMapEntry& boss) {
        constexpr double wayThereAndBack = 16, abilities = 1.4;
        player.Spend(wayThereAndBack + SectorBalancing::Instance().GetBossHealth(boss.BossSector) /
                                           (abilities * SensiblePlayer::Damage()));
        EventBossDestroyedTransaction_v5 won(event->Id);
        won.SetEnergyUsage(event->EnergyType(), static_cast<float>(event->EnergyAmount()),
                           game.clock.UtcNow());
        PremiumRewardConfig shown;
        const int keys = WalletManager::Instance().GetItemCount(event->Token);
        EventLevelContext::calculateBossReward(*event, shown, won);
        game.database.ApplyTransaction(won);
        Week& week = weeks.back();
        ++week.fights;
        week.keys += WalletManager::Instance().GetItemCount(event->Token) - keys;
        week.farthest = std::max(week.farthest, Progress());
        week.strongest = std::max(week.strongest, boss.BossSector);
    }

    bool GoBack() {
        return Progress() > 1 && game.database.ApplyTransaction(ResetEventProgressTransaction(
                                     event->Id, util::DateTimeUtil::GetDayDateTime(game.clock.LocalNow())));
    }

    /// Whether a kind of research that the player doesn't have yet requires a higher level of this one.
    bool OpensTheWay(const TechtreeEntryConfig& entry, int level,
                     const std::vector<const TechtreeEntryConfig*>& entries) const {
        return std::ranges::any_of(entries, [&](const auto* other) {
            const TechtreeLevel* first = other->GetLevelData(1);
            return first && other->GetLevel(game.database.ShipData()) == 0 &&
                   std::ranges::any_of(first->Parents, [&](const TechtreeParentsEntry& parent) {
                       return parent.Parent.get() == &entry && level < parent.Level;
                   });
        });
    }

    void Research() {
        const TechtreeManager& trees = TechtreeManager::Instance();
        std::vector<const TechtreeEntryConfig*> entries;
        for (const auto type : engine::EnumValues<TechTreeModifierType>())
            for (const auto* entry : trees.GetByType(type)) entries.push_back(entry);
        std::ranges::stable_sort(entries, {}, [&](const auto* entry) {
            const int level = entry->GetLevel(game.database.ShipData());
            int price = 0;
            if (const auto* next = entry->GetLevelData(level + 1))
                for (const auto& cost : next->Costs) price += cost.Amount;
            const int wish = level == 0 ? 0 : OpensTheWay(*entry, level, entries) ? 1 : 2;
            return std::pair(wish, price);
        });
        const auto& statistics = game.database.Statistics();
        for (const auto* entry : entries)  // claim completed research before starting any
            if (trees.GetState(*entry) == ResearchState::Complete) ResearchBookings::Claim(*entry);
        for (const auto* entry : entries) {
            if (trees.IsResearching(entry->Category, statistics) || !ResearchBookings::Start(*entry))
                continue;
            ++weeks.back().researches;
            if (untilFirstResearch < 0) untilFirstResearch = player.PlayTime() - player.jumps[0].playTime;
        }
        const engine::DateTime now = game.clock.UtcNow();
        player.ledger.Note("research");  // research only costs something; nothing is earned
        if (trees.IsResearchimg(statistics)) lastResearch = now;
        weeks.back().standstill = std::max(weeks.back().standstill, (now - lastResearch).Seconds());
    }

    Installation& game;
    SimulatedPlayer& player;
    std::shared_ptr<EventConfig> event;
    engine::DateTime lastResearch;
};

}  // namespace velmora
