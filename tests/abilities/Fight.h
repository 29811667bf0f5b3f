#pragma once

// A small fight: the player's ship in the middle, a camera above it, and targets that a test puts where it
// likes. Abilities are used as the AbilityManager uses them.

#include <gtest/gtest.h>

#include <string>
#include <vector>

#include "combat/enemies/Enemy.h"
#include "combat/enemies/EnemyManager.h"
#include "core/IAbility.h"
#include "core/pools/PooledObjectManager.h"
#include "core/scene/LayerUtil.h"
#include "core/time/TimeManager.h"
#include "engine/graphics/Graphics.h"
#include "gamedb/TransactionDBManager.h"
#include "support/Hits.h"
#include "support/TestWorld.h"

namespace velmora {

struct Fight : testing::Test {
    Fight() {
        util::LayerUtil::DefineLayers();
        test.world.Add(graphics);
        EnemyManager::Instance().Reset();
        test.Author("templates/Target.json", R"({
            "layer": "Enemy", "Prefetchable": { "Id": "Target" }, "Enemy": {}, "Collider": { "Radius": 1 }
        })");
        test.Author("templates/Ship.json", R"({
            "layer": "Player", "Prefetchable": { "Id": "Ship" }, "Destructible": {}, "Collider": { "Radius": 1 }
        })");
        test.Author("templates/Eye.json",
                    R"({ "position": [0, 60, 20], "rotation": [90, 0, 0], "Camera": {} })");
        engine::Assets::Load<engine::Template>("Eye")->Instantiate();
        ship = Take("Ship").Get<Destructible>();
        Destructible::Player = ship;
    }
    ~Fight() override { Destructible::Player = nullptr; }

    engine::Object& Take(const std::string& name, engine::vec3 place = {0, 0, 0}) {
        return *PooledObjectManager::Instance().GetObject(engine::Assets::Load<engine::Template>(name),
                                                          place);
    }
    Destructible& AddTarget(engine::vec3 place = {0, 0, 30}, double health = 1e6) {
        auto* target = Take("Target", place).Get<Destructible>();
        target->SetMaxHealth(health);
        return *target;
    }
    /// Writes the template of an ability with these components, and activates an instance of it.
    IAbility& Use(const std::string& components, double value = 100, double critChance = 0,
                  double critFactor = 0) {
        test.Author("templates/Ability.json",
                    R"({ "layer": "Player", "Prefetchable": { "Id": "Ability" }, )" + components + " }");
        auto* ability = Take("Ability").Get<IAbility>();
        ability->SetAbilityValue(value);
        ability->SetCritStats(critChance, critFactor);
        ability->Activate(engine::Callback<>::Do([this] { ++completions; }));
        return *ability;
    }

    TestWorld test;
    engine::Graphics graphics;  // moves particles, which some abilities wait for
    transaction::TransactionDBManager database;
    engine::Ref<Destructible> ship;
    int completions = 0;
};

}  // namespace velmora
