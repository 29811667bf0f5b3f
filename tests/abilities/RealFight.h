/*
 * Sets up a fight with the real templates and rules: a blank player database, the managers that
 * work on it, the level's background, three drones and the player's ship. Tests move time with
 * RunFrames and compare Damage before and after. The loaded assets are shared by a suite, while
 * the world, the database and the managers are built anew for each test.
 */
#pragma once

// The game's own ship and abilities against three drones that can't be destroyed.

#include <gtest/gtest.h>

#include <optional>

#include "combat/abilities/AbilityManager.h"
#include "combat/enemies/Enemy.h"
#include "combat/ship/PlayerShip.h"
#include "combat/ship/PlayerShipHelper.h"
#include "core/pools/PooledObjectManager.h"
#include "core/scene/LayerUtil.h"
#include "core/time/TimeManager.h"
#include "engine/Log.h"
#include "engine/graphics/Graphics.h"
#include "gamedb/TransactionDBManager.h"
#include "rules/BoostManager.h"
#include "rules/PlayerShipConfigManager.h"
#include "rules/ShipManager.h"
#include "rules/ShipPartManager.h"
#include "rules/TechtreeManager.h"
#include "support/BlankGame.h"
#include "support/TestPlatform.h"

namespace velmora {

struct RealFight : testing::Test {
    // Loading the ship and its abilities takes longer than most tests, so all tests of a suite share them.
    static void SetUpTestSuite() { assets.emplace(); }
    // Ends the assets after the suite's last test rather than at program exit. A suite of a
    // derived fixture loads its own again.
    static void TearDownTestSuite() { assets.reset(); }
    static inline std::optional<engine::Assets> assets;

    // The order matters: layers and database come first, then each manager's start-up coroutine is
    // run to its end without frames, and the ship is launched last, when its rules and targets are
    // there.
    RealFight() {
        util::LayerUtil::DefineLayers();
        world.Add(graphics);
        StartBlankGame(database);
        engine::RunToEnd(configs.InitCo());
        engine::RunToEnd(parts.InitCo());
        engine::RunToEnd(techtree.InitCo());
        engine::RunToEnd(boosts.InitCo());
        engine::RunToEnd(ships.InitCo());
        engine::Assets::Load<engine::Template>("space/LevelBackground")->Instantiate();
        for (const float x : {-12.0f, 0.0f, 12.0f}) targets.emplace_back(&AddDrone(x));
        Launch();
    }
    // The player is a static pointer that outlives the fixture, so it is cleared before the
    // members go.
    ~RealFight() override { Destructible::Player = nullptr; }

    static Destructible& AddDrone(float x) {
        const auto drone = engine::Assets::Load<engine::Template>("enemies/Drone");
        auto* body = PooledObjectManager::Instance().GetObject(drone, {x, 0, 32})->Get<Destructible>();
        body->SetMaxHealth(1e12);
        return *body;
    }
    // Also called again after the ship's death: it replaces the pointer and gives the new hull its
    // huge health.
    void Launch() {
        ship = PlayerShipHelper::CreatePlayerShip();
        ship->Destructible().SetMaxHealth(1e12);
    }
    void RunFrames(int count) {
        for (int i = 0; i < count; ++i) {
            // The platform's clock and the world advance by the same thirtieth of a second, so 30
            // frames are one second for both.
            platform.clock.Advance(engine::TimeSpan::FromSeconds(1.0 / 30));
            world.RunFrame(1.0f / 30);
        }
    }
    double Damage() {
        double sum = 0;
        for (const auto& target : targets) sum += target->ReceivedDamage();
        return sum;
    }

    // Members are destroyed from the last to the first, so the managers go before the database,
    // and the world before the graphics added to it.
    TestPlatform platform;
    engine::Graphics graphics;
    engine::World world;
    transaction::TransactionDBManager database;
    PlayerShipConfigManager configs;
    ShipPartManager parts;
    TechtreeManager techtree;
    BoostManager boosts;
    ShipManager ships;
    AbilityManager abilities;
    std::vector<engine::Ref<Destructible>> targets;
    PlayerShip* ship = nullptr;
};

}  // namespace velmora
