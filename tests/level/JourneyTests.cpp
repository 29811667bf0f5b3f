#include <functional>

#include "actions/FightItemTransactions.h"
#include "app/SensiblePlayer.h"
#include "boot/StartedGame.h"
#include "combat/abilities/AbilityManager.h"
#include "combat/ship/PlayerShip.h"
#include "core/config/ship/PlayerShipAbilityConfig.h"
#include "core/time/TimeManager.h"
#include "engine/graphics/Graphics.h"
#include "engine/ui/Interface.h"
#include "engine/ui/ScreenReader.h"
#include "gamedb/model/Inventory.h"
#include "gamedb/model/ShipData.h"
#include "level/LevelContext.h"
#include "rules/GameProgressManager.h"
#include "rules/PlayerShipConfigManager.h"
#include "rules/ShipManager.h"
#include "rules/WalletManager.h"
#include "support/Hits.h"

namespace velmora {
namespace {

/// Fingers reach the controls, and effects come to their end. The world keeps using both until its own.
struct WholeFrame {
    engine::Graphics graphics;
    engine::Interface interface;
};

/// The whole game as a player lives it, from the first start on.
struct Journey : WholeFrame, StartedGame {
    Journey() {
        world.Add(graphics);
        world.Add(interface);
    }

    static LevelContext& Level() { return *LevelContext::Instance(); }
    static const GameProgressManager& Progress() { return GameProgressManager::Instance(); }

    /// False when it takes longer than that many seconds.
    template <class Condition>
    bool PlayUntil(const Condition& isTrue, int seconds) {
        for (int frame = 0; frame < seconds * 64; ++frame) {
            if (isTrue()) return true;
            player.Play(1 / 64.0f);
            Frames();
        }
        return isTrue();
    }
    bool PlayToSector(int sector) {
        return PlayUntil([&] { return Progress().CurrentSector() >= sector; }, 600);
    }
    bool PlayToNextWave() {
        return PlayUntil(
            [] {
                return LevelContext::Instance() && Level().CurrentState() == LevelState::LevelEnemies &&
                       Level().PlayerShip() && !Level().PlayerShip()->Destructible().IsInvincible();
            },
            60);
    }
    static void DestroyShip() {
        Destructible& ship = Level().PlayerShip()->Destructible();
        Hit(ship, ship.MaxHealth());
    }
    /// Through its whole life: it works, cools down, and the fight goes on.
    void UseAbility(const char* id) {
        const auto* ability = PlayerShipConfigManager::Instance().GetAbilityConfigById(id);
        ASSERT_TRUE(ability && PlayToNextWave()) << id;
        AbilityManager& abilities = AbilityManager::Instance();
        abilities.ResetAbilities();
        abilities.UseAbility(*ability);
        EXPECT_NE(abilities.GetState(ability), AbilityState::Available) << id;
        EXPECT_TRUE(PlayUntil([&] { return abilities.GetState(ability) != AbilityState::Active; }, 60)) << id;
    }

    SensiblePlayer player;
};

TEST_F(Journey, LeadsFromTheFirstStartToSectorTwelveAndIntoAnotherDimension) {
    ConsentAndPlay();
    ASSERT_TRUE(PlayToNextWave());
    DestroyShip();
    ASSERT_EQ(Level().CurrentState(), LevelState::PlayerDied);
    ASSERT_TRUE(PlayToNextWave()) << "the next ship fights on";

    ASSERT_TRUE(PlayToSector(4)) << "the first boss can be beaten";
    EXPECT_TRUE(AbilityManager::Instance().GetAbilityInSlot(0)) << "and leaves an ability";
    const auto reaches = [&](LevelState state) {
        return PlayUntil([state] { return Level().CurrentState() == state; }, 300);
    };
    ASSERT_TRUE(reaches(LevelState::BossFight));
    DestroyShip();
    EXPECT_TRUE(reaches(LevelState::BossLost)) << "nobody pays for a repair";
    ASSERT_TRUE(PlayToSector(7)) << "some upgrades later he is beaten, too";
    for (const char* ability :
         {"Laser_Gatling", "Laser_Beam", "Bomb_Bomb", "Shield_Absorb", "Modifier_Crystalization_Device"})
        UseAbility(ability);
    ASSERT_TRUE(PlayToSector(12));

    ASSERT_TRUE(PlayToNextWave());
    const double promised = 100;
    ASSERT_TRUE(Level().Ascent(promised, 1));
    ASSERT_TRUE(PlayUntil([] { return Progress().Dimension() == 2 && LevelContext::Instance(); }, 30));
    EXPECT_GT(WalletManager::Instance().DarkMatter(), 0);
    EXPECT_TRUE(PlayToSector(5)) << "the way begins anew";
    EXPECT_EQ(log.Count(engine::LogLevel::Error), 0);
}

TEST_F(Journey, WhoLosesTheShipOnTheWayToTheHangarArrivesThere) {
    ConsentAndPlay();
    ASSERT_TRUE(PlayToNextWave());
    Life().switchState(LifecycleState::Hangar);
    Until([&] { return State() == LifecycleState::Hangar; });
    DestroyShip();
    Until([&] { return world.SceneName() == "hangar"; });
}

TEST_F(Journey, TheMachineGunHitsBehindTheUpgradeMenuToo) {
    ConsentAndPlay();
    ASSERT_TRUE(PlayToSector(2));
    const_cast<transaction::db::ShipData&>(database.ShipData())
        .upgrades.SetLevel(ShipPropertyType::MachineGun, 40);
    ShipManager::Instance().ShipBoostChanged();
    ASSERT_TRUE(PlayToNextWave());
    const auto button = engine::ScreenReader::FindControl("Bottom/Upgrades");
    ASSERT_TRUE(button);
    engine::Input::Current().Tap(*button);
    Frames(128);  // the camera makes room for the menu
    ASSERT_TRUE(engine::ScreenReader::FindControl("Window/CloseButton"));

    const uint64_t killed = Statistics().kills.enemies;
    Frames(20 * 64);
    EXPECT_GE(Statistics().kills.enemies, killed + 3);
    EXPECT_TRUE(engine::ScreenReader::FindControl("Window/CloseButton"));
}

/// Taps, items, deaths and pauses at random moments, a few in a row. Afterwards the fight must go on by
/// itself.
TEST_F(Journey, SurvivesWhateverHappensAtAnyMoment) {
    using transaction::UseBountyRushTransaction;
    using transaction::UseHyperDriveTransaction;
    ConsentAndPlay();
    Statistics().progress.SetSector(30);
    auto& upgrades = const_cast<transaction::db::ShipData&>(database.ShipData()).upgrades;
    for (int property = 0; property < 4; ++property)
        upgrades.SetLevel(static_cast<ShipPropertyType>(property), 60);

    engine::Random dice(7);
    const auto tap = [](const char* control) {
        if (const auto place = engine::ScreenReader::FindControl(control))
            engine::Input::Current().Tap(*place);
    };
    const std::vector<std::function<void()>> happenings = {
        [&] {
            database.ApplyTransaction(
                UseHyperDriveTransaction(ConsumableItemType::HyperDrive_30sec, 15, 0, true));
        },
        [&] { database.ApplyTransaction(UseBountyRushTransaction(ConsumableItemType::BountyRush_x5, 2)); },
        [&] {
            if (LevelContext::Instance() && Level().PlayerShip() && Level().IsDamageAllowedForGroup(0))
                DestroyShip();
        },
        [&] {
            application.SetPaused(true);
            platform.clock.Advance(engine::TimeSpan::FromSeconds(dice.Int(0, 2) ? 20 : 400));
            application.SetPaused(false);
        },
        [&] {
            if (LevelContext::Instance() && dice.Int(0, 5) == 0) Level().Ascent(1, 1);
        },
        [&] { tap("Sector/FightBoss"), tap("Sector/Escape"); },
        [&] { tap("Top/Settings"); },
        [&] { tap("Hud/Inventory"); },
        [&] { tap("TimeWarp/Use"), tap("First/Use"); },
        [&] { tap("Bottom/Upgrades"); },
        [&] { engine::Input::Current().PressBack(); }};
    const auto fightGoesOn = [&] {
        if (world.FrameNumber() % 640 == 0) engine::Input::Current().PressBack();  // out of any menu
        return State() == LifecycleState::Level && LevelContext::Instance() && Level().PlayerShip() &&
               !Level().PlayerShip()->Destructible().IsInvincible() &&
               TimeManager::Instance().TimeFactor() == 1;
    };
    for (int round = 0; round < 60; ++round) {
        std::string what = "round " + std::to_string(round) + ":";
        for (const auto item : {ConsumableItemType::HyperDrive_30sec, ConsumableItemType::BountyRush_x5,
                                ConsumableItemType::TimeWarp_4h})
            const_cast<transaction::db::Inventory&>(database.Inventory()).Consumables.SetItemCount(item, 3);
        for (int i = dice.Int(1, 8); i > 0; --i) {
            const int happening = dice.Int(0, static_cast<int>(happenings.size()));
            what += " " + std::to_string(happening);
            happenings[static_cast<size_t>(happening)]();
            const int frames = dice.Int(1, dice.Int(0, 2) ? 20 : 400);
            PlayUntil([end = world.FrameNumber() + frames, this] { return world.FrameNumber() >= end; }, 10);
        }
        ASSERT_TRUE(PlayUntil(fightGoesOn, 240)) << what;
    }
    for (const auto& line : log.Lines()) EXPECT_NE(line.level, engine::LogLevel::Error) << line.text;
}

}  // namespace
}  // namespace velmora
