#include <gtest/gtest.h>

#include "combat/abilities/AbilityManager.h"
#include "combat/enemies/Enemy.h"
#include "combat/ship/PlayerShip.h"
#include "combat/ship/PlayerShipHelper.h"
#include "core/IAbility.h"
#include "core/config/ship/PlayerShipAbilityConfig.h"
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
namespace {

/// The game's own ship and abilities, in a fight that never ends.
struct AllAbilitiesTest : testing::Test {
    AllAbilitiesTest() {
        util::LayerUtil::DefineLayers();
        world.Add(graphics);
        StartBlankGame(database);
        engine::RunToEnd(configs.InitCo());
        engine::RunToEnd(parts.InitCo());
        engine::RunToEnd(techtree.InitCo());
        engine::RunToEnd(boosts.InitCo());
        engine::RunToEnd(ships.InitCo());
        engine::Assets::Load<engine::Template>("space/LevelBackground")->Instantiate();
        for (const float x : {-12.0f, 0.0f, 12.0f}) {
            const auto drone = engine::Assets::Load<engine::Template>("enemies/Drone");
            auto& object = *PooledObjectManager::Instance().GetObject(drone, {x, 0, 32});
            object.Get<Destructible>()->SetMaxHealth(1e12);
            targets.emplace_back(object.Get<Destructible>());
        }
        Launch();
    }
    ~AllAbilitiesTest() override { Destructible::Player = nullptr; }

    void Launch() {
        ship = PlayerShipHelper::CreatePlayerShip();
        ship->Destructible().SetMaxHealth(1e12);
    }
    /// Half a minute at most, in which the ship is hit all the time.
    AbilityState RunUntilItEnds(const PlayerShipAbilityConfig& ability) {
        for (int frame = 0; frame < 30 * 30; ++frame) {
            RunFrames(1);
            DamageContext hit(WeaponType::Projectile);
            hit.rng_val = 1;
            if (ship->IsAlive()) ship->Destructible().AddDamage(5, hit, false, false);
            if (abilities.GetState(&ability) != AbilityState::Active) break;
        }
        return abilities.GetState(&ability);
    }
    void RunFrames(int count) {
        for (int i = 0; i < count; ++i) {
            platform.clock.Advance(engine::TimeSpan::FromSeconds(1.0 / 30));
            world.RunFrame(1.0f / 30);
        }
    }
    double Damage() {
        double sum = 0;
        for (const auto& target : targets) sum += target->ReceivedDamage();
        return sum;
    }
    bool IsAtWork() {
        const auto* at = world.Find<IAbility>();
        return at && at->IsActive();
    }

    TestPlatform platform;
    engine::Assets assets;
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

TEST_F(AllAbilitiesTest, EachRunsFromItsSlotToItsCooldown) {
    engine::LogRecorder log;
    for (const PlayerShipAbilityConfig* ability : configs.AllAbilities()) {
        SCOPED_TRACE(ability->Id);
        const double before = Damage();
        abilities.UseAbility(*ability);
        EXPECT_EQ(RunUntilItEnds(*ability), AbilityState::Cooldown);
        const bool isWeapon = ability->Id.starts_with("Bomb") || ability->Id.starts_with("Laser") ||
                              ability->Id.starts_with("Projectile");
        EXPECT_EQ(Damage() > before, isWeapon || ability->Id == "Shield_EMP_Shield");
        abilities.ResetAbilities();
        RunFrames(30);  // what is still in the air
    }
    if (log.Count(engine::LogLevel::Warning) > 0) ADD_FAILURE() << log.Lines().front().text;
}

TEST_F(AllAbilitiesTest, NoneOutlivesTheShipThatCarriesIt) {
    for (const PlayerShipAbilityConfig* ability : configs.AllAbilities()) {
        SCOPED_TRACE(ability->Id);
        abilities.UseAbility(*ability);
        RunFrames(10);
        engine::Object& dying = ship->Owner();
        ship->Destructible().SetDamage(2e12);
        DamageContext hit(WeaponType::Projectile);
        hit.rng_val = 1;
        while (ship->IsAlive()) ship->Destructible().AddDamage(1e12, hit, false, false);
        EXPECT_FALSE(dying.IsActive());
        abilities.ResetAbilities();
        PlayerShipHelper::DestroyPlayerShip(*ship);
        RunFrames(30);
        const double before = Damage();
        Launch();
        RunFrames(30);
        EXPECT_EQ(Damage(), before) << "something still fires";
        EXPECT_EQ(abilities.GetState(ability), AbilityState::Available);
        EXPECT_FLOAT_EQ(TimeManager::Instance().NonPlayerTimeFactor(), 1);
    }
}

}  // namespace
}  // namespace velmora
