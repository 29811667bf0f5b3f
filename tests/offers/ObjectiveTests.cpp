/*
 * Tests how objectives are drawn, count and pay out. Each test authors its configs with Add and
 * then calls Start, which loads them and subscribes the manager to the game. Find looks through
 * the manager's slots for the state of one type. Events or the saved progress then move the
 * values, which the tests read back from the states.
 */
#include "core/config/progress/ObjectiveConfig.h"
#include "core/events/EventBus.h"
#include "economy/Economy.h"
#include "rules/ObjectivesManager.h"
#include "rules/PlayerFacts.h"

namespace velmora::objectives {
namespace {

struct Objectives : Economy {
    Objectives() {
        AddSectors();
        StartGame();
        // The counting objectives depend on this: the first test lowers it to 5, and nothing
        // counts until it is 6 again.
        Statistics().progress.SetHighestSector(6);
    }
    // The text in more lands right behind the closing quote of the type, so it has to begin with a
    // comma.
    void Add(const char* type, const char* more = "") {
        Author("ObjectiveConfig", std::string(R"("Diamonds": 3, "Values": 2, "Description": "@x", "Id": ")") +
                                      type + R"(", "Type": ")" + type + '"' + more);
    }
    void Start() {
        RunToEnd(manager.InitCo());
        manager.RegisterToGameEvents();
        manager.RegisterToGameEvents();  // counts once all the same
    }
    // A slot can be empty when too few objectives meet their conditions, so empty ones are
    // skipped. Null means that no slot holds the type.
    ObjectivesManager::State Find(ObjectiveType type) {
        for (size_t i = 0; i < 3; ++i)
            if (const auto state = manager.GetStatusForObjective(i); state && state->IsOfType(type))
                return state;
        return nullptr;
    }

    PlayerFacts facts;
    ObjectivesManager manager;
};

constexpr const char* kCounts = R"(, "IsIncremental": true, "FixedValue": true)";

TEST_F(Objectives, WhatHappensInTheGameCounts) {
    Add("DefeatBosses", kCounts), Add("UpgradeMissile", kCounts), Add("UseIonStorm", kCounts);
    Start();
    EXPECT_FALSE(manager.IsObjectiveCompleted(ObjectiveType::DefeatBosses))
        << "no objective has been drawn yet";
    const auto bosses = Find(ObjectiveType::DefeatBosses), missiles = Find(ObjectiveType::UpgradeMissile),
               storms = Find(ObjectiveType::UseIonStorm);
    ASSERT_TRUE(bosses && missiles && storms);
    // Each event that counts is paired with one that must not: a lost fight, a hull upgrade,
    // another ability. One round therefore adds 1 to each objective, not 2.
    const auto play = [&] {
        EventBus::Instance().Send(eventbus::BossFightResultEvent{true, 0});
        EventBus::Instance().Send(eventbus::BossFightResultEvent{false, 0});
        ship.NotifyShipPropertyUpgraded(ShipPropertyType::Missile);
        ship.NotifyShipPropertyUpgraded(ShipPropertyType::Hull);
        manager.onAbilityUsed(ShipAbilityType::Laser_IonStorm);
        manager.onAbilityUsed(ShipAbilityType::Laser_Drones);
    };
    play();
    Statistics().progress.SetHighestSector(5);
    play();
    for (const auto& state : {bosses, missiles, storms}) EXPECT_EQ(state->CurrentValue(), 1);
    Statistics().progress.SetHighestSector(6);
    play();
    // The three rounds leave the value at 1, 1 and 2, and 2 is the authored goal.
    EXPECT_TRUE(manager.IsObjectiveCompleted(ObjectiveType::DefeatBosses));
}

TEST_F(Objectives, ARewardMakesRoomForTheNextTask) {
    Add("DefeatBosses", kCounts), Add("CollectCredits", kCounts);
    Add("UseBurst", R"(, "Conditions": "sector >= 20")");
    Start();
    EXPECT_FALSE(manager.GetStatusForObjective(2)) << "the third objective needs sector 20";
    wallet.NotifyCreditsIncreased(1.5);
    const auto credits = Find(ObjectiveType::CollectCredits);
    EXPECT_EQ(credits->CurrentValue(), 1.5);

    Counter taken(credits->RewardTaken);
    manager.TakeObjectiveReward(credits);
    manager.TakeObjectiveReward(credits);
    manager.TakeObjectiveReward(nullptr);
    // The repeated call and the one with null do nothing: there is one event and one payment of
    // the authored 3 diamonds.
    EXPECT_EQ(taken.Take(), 1);
    EXPECT_EQ(wallet.Crystals(), 3);
    EXPECT_EQ(manager.CompletedObjectives(), 1);
    // Pointers are compared, so a new state of the same type passes too.
    EXPECT_NE(Find(ObjectiveType::CollectCredits), credits)
        << "after its reward, the objective is replaced by a new one";
    manager.Reset();
    EXPECT_NE(Find(ObjectiveType::DefeatBosses), nullptr);
}

TEST_F(Objectives, SomeReadTheirValueFromThePlayersProgress) {
    Add("CompleteSectors");
    Start();
    Statistics().progress.SetSector(6);
    const auto sectors = Find(ObjectiveType::CompleteSectors);
    Counter updates(sectors->ValuesUpdated);
    Statistics().progress.SetSector(8);
    progress.NotifySectorChanged();
    EXPECT_EQ(updates.Take(), 1);
    EXPECT_EQ(sectors->CurrentValue(), 8);
    EXPECT_EQ(sectors->InitialValue(), 6);
    Statistics().progress.SetSector(1);  // in the next dimension
    // The start follows the sector down to 1 and stays there when the sector climbs to 8 again.
    EXPECT_EQ(sectors->InitialValue(), 1);
    Statistics().progress.SetSector(8);
    EXPECT_EQ(sectors->InitialValue(), 1);
    // No config has the id "gone"; such a state counts as not completed.
    EXPECT_FALSE(ObjectiveState({0, 9, 5, "gone"}).IsCompleted());
}

}  // namespace
}  // namespace velmora::objectives
