/*
 * Covers the ship's stored state and the lookup of configurations by id. The ship tests change
 * fresh objects through their setters and read them back through getters, some also through the
 * JSON that WritePartition gives. Config::FindDefaultStyle is static and outlives a test, so the
 * test that sets it also resets it. The ConfigHelper test checks its lookups against whatever
 * ConfigIndexManager loads instead of fixed ids.
 */
#include "gamedb/model/ShipData.h"

#include <gtest/gtest.h>

#include "Bytes.h"
#include "gamedb/ConfigHelper.h"
#include "support/TestPlatform.h"

using namespace velmora;
using transaction::db::ShipData;

namespace {

TEST(ShipData, ClearedSlotsAreEmpty) {
    ShipData ship;
    EXPECT_EQ(ship.techs.GetAssignedTech(0), nullptr);
    ship.techs.AssignTech(0, "laser");
    EXPECT_EQ(*ship.techs.GetAssignedTech(0), "laser");
    ship.techs.AssignTech(0, "");
    EXPECT_EQ(ship.techs.GetAssignedTech(0), nullptr);
    // The cleared slot remains in the saved list and is written as a marker text, while the getter
    // reports it as nullptr.
    EXPECT_EQ(ship.WritePartition()["techs"]["data"].Items()[0]["v"].Text(), "<empty>");
}

TEST(ShipData, PlacesWithoutAColourHaveTheStandardOne) {
    ShipData::Config config;
    EXPECT_EQ(config.GetAssignedStyle(ShipPartType::Wing), ShipColorStyle::Yellow);
    ShipData::Config::FindDefaultStyle = [] { return std::optional(ShipColorStyle::Blue); };
    config.AssignStyle(ShipPartType::Jet, ShipColorStyle::Red);
    EXPECT_EQ(config.GetAssignedStyle(ShipPartType::Wing), ShipColorStyle::Blue);
    EXPECT_EQ(config.GetAssignedStyle(ShipPartType::Jet), ShipColorStyle::Red);
    // Left in place, the hook would change the fallback colour for tests that run later in the
    // same process.
    ShipData::Config::FindDefaultStyle = nullptr;
    EXPECT_EQ(config.GetAssignedPart(ShipPartType::Jet), nullptr);
}

TEST(ShipData, MarkersNeverFallBack) {
    ShipData::Markers markers;
    EXPECT_FALSE(markers.HasSeenShipPart("wing", 0));
    markers.MarkShipPartSeen("wing", 2);
    // A lower number after a higher one must not take the higher one back: 2 stays seen, and 3 was
    // never reached.
    markers.MarkShipPartSeen("wing", 1);
    EXPECT_TRUE(markers.HasSeenShipPart("wing", 2));
    EXPECT_FALSE(markers.HasSeenShipPart("wing", 3));
    markers.MarkTechSeen("laser");
    markers.MarkTechSeen("laser");
    EXPECT_TRUE(markers.HasSeenTech("laser"));
    EXPECT_FALSE(markers.HasSeenTech("bomb"));
}

TEST(ShipData, TimedBoostsRunOut) {
    ShipData::Boosts boosts;
    boosts.AddTemporaryBoost(TemporaryBoostType::Credits_x2, 20);
    boosts.AddTemporaryBoost(TemporaryBoostType::Credits_x2, 5);
    boosts.AddTemporaryBoost(TemporaryBoostType::HyperDrive, 10);
    // Times of one type add up before the reduction: 20 + 5 - 10 leaves 15, and HyperDrive ends at
    // 10 - 10 = 0.
    boosts.ReduceTemporaryBoostTime(10);
    EXPECT_EQ(boosts.GetTemporaryBoostTime(TemporaryBoostType::Credits_x2), 15);
    EXPECT_EQ(boosts.GetTemporaryBoostTime(TemporaryBoostType::HyperDrive), 0);
    boosts.DiscardTemporaryBoost(TemporaryBoostType::Credits_x2);
    EXPECT_EQ(boosts.GetTemporaryBoostTime(TemporaryBoostType::Credits_x2), 0);

    boosts.AddPermanentBoost(BoostType::HullInc, 2);
    boosts.SetPermanentBoost(BoostType::CreditsDropInc, 3);
    // The count adds up the amounts, 2 + 3, and not the two kinds of boost.
    EXPECT_EQ(boosts.PermanentBoostCount(), 5);
    EXPECT_FALSE(boosts.HasPremiumBoost(PermanentPremiumBoostType::DamageDoubler));
    boosts.SetPremiumBoost(PermanentPremiumBoostType::DamageDoubler);
    EXPECT_TRUE(boosts.HasPremiumBoost(PermanentPremiumBoostType::DamageDoubler));
}

TEST(ShipData, LevelsGoOnAfterARestore) {
    ShipData ship;
    ASSERT_TRUE(ship.ReadPartition(*engine::Json::Parse(
        R"({"techtree": {"data": [{"k": "hull", "v": {"level": 3}}]},
            "fragments": {"data": [{"k": "wing", "v": 4}]}, "upgrades": {"data": [{"k": "x", "v": 4}]}})")));
    ship.techtree.AddLevel("hull", 2);
    EXPECT_EQ(ship.techtree.GetLevel("hull"), 5);
    ship.fragments.Add("wing", 1);
    ship.fragments.Set("jet", 2);
    // The restored 4 wings and the added one make 5, and the 2 for the jet bring the sum to 7.
    EXPECT_EQ(ship.fragments.Count(), 7);
    ship.upgrades.IncLevel(ShipPropertyType::Hull, 2);
    EXPECT_EQ(ship.upgrades.GetLevel(ShipPropertyType::Hull), 2);
    // The one entry is the hull raised above; the restored key "x" isn't written back.
    EXPECT_EQ(ship.WritePartition()["upgrades"]["data"].Items().size(), 1u);
}

TEST(ConfigHelper, FindsConfigurationById) {
    const TestPlatform platform;
    const engine::Assets assets;
    transaction::db::ConfigHelper helper;
    for (const auto& part : ConfigIndexManager::LoadAll<ShipPartConfig>())
        EXPECT_EQ(helper.ShipParts.GetById(part->Id), part);
    EXPECT_EQ(helper.ShipParts.GetById("no such part"), nullptr);
    int found = 0;
    for (const auto& event : ConfigIndexManager::LoadAll<EventConfig>()) {
        EXPECT_EQ(helper.Events.GetById(event->Id), event);
        if (!event->BossRewards) continue;
        // Events may share their boss rewards, so the lookup may find another event than this one.
        // Only the rewards are compared.
        const auto first = helper.Events.GetByBossRewardsId(event->BossRewards->Id);
        ASSERT_TRUE(first);
        EXPECT_EQ(first->BossRewards, event->BossRewards);
        ++found;
    }
    // Without this the test would also pass if no event had boss rewards and nothing was compared.
    EXPECT_GT(found, 0);
}

}  // namespace
