// The game's own enemies, each alone against the ship.

#include <filesystem>

#include "abilities/RealFight.h"
#include "combat/enemies/Chest.h"
#include "combat/weapons/Weapon.h"
#include "support/OpenGate.h"

namespace velmora {
namespace {

std::vector<engine::quat> TurnsOf(const engine::Object& object) {
    std::vector<engine::quat> turns{object.LocalRotation()};
    for (const auto& child : object.Children()) {
        const auto below = TurnsOf(*child);
        turns.insert(turns.end(), below.begin(), below.end());
    }
    return turns;
}

/// With its sector's damage of a million for one shot, so that nothing else counts beside it.
TEST_F(RealFight, EveryKindOfEnemyHurtsTheShip) {
    const OpenGate gate;
    int kinds = 0;
    for (const auto& file : std::filesystem::directory_iterator(SOURCE_DIR "/assets/templates/enemies")) {
        const std::string name = file.path().stem();
        SCOPED_TRACE(name);
        const auto source = engine::Assets::Load<engine::Template>("enemies/" + name);
        if (!source->Get<Prefetchable>()) continue;  // what they have in common
        ++kinds;
        engine::Object& object = *PooledObjectManager::Instance().GetObject(source, {6, 0, 34});
        object.SetRotation(engine::FromEuler({0, 180, 0}));
        object.Get<Destructible>()->SetMaxHealth(1e12);
        object.Get<Enemy>()->DistributeDamage(1e6);
        object.ForEachInChildren<Weapon>([](Weapon& gun) { gun.ActivateWeapon(); });

        ship->Destructible().SetDamage(0);
        RunFrames(10 * 30);
        EXPECT_GT(ship->Destructible().ReceivedDamage(), 3e5);
        PooledObjectManager::Instance().ReleaseObject(object);
        RunFrames(6 * 30);  // what is still in the air
    }
    EXPECT_GE(kinds, 12);
}

/// In a menu, say.
TEST_F(RealFight, NothingThatFliesTurnsWhileTimeStandsStill) {
    int kinds = 0;
    for (const std::string folder : {"enemies", "bosses", "chests"}) {
        for (const auto& file :
             std::filesystem::directory_iterator(SOURCE_DIR "/assets/templates/" + folder)) {
            const std::string name = folder + "/" + file.path().stem().string();
            SCOPED_TRACE(name);
            const auto source = engine::Assets::Load<engine::Template>(name);
            if (!source->Get<Prefetchable>() || !(source->Get<Enemy>() || source->Get<Chest>())) continue;
            ++kinds;
            engine::Object& object = *PooledObjectManager::Instance().GetObject(source, {0, 0, 34});
            TimeManager::Instance().SetTimeFactor(0);
            RunFrames(2);
            const auto before = TurnsOf(object);
            RunFrames(10);
            EXPECT_EQ(TurnsOf(object), before);
            TimeManager::Instance().SetTimeFactor(1);
            PooledObjectManager::Instance().ReleaseObject(object);
        }
    }
    EXPECT_GE(kinds, 20);
}

}  // namespace
}  // namespace velmora
