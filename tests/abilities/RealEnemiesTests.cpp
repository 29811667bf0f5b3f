// The game's own enemies, each alone against the ship.

#include <filesystem>

#include "abilities/RealFight.h"
#include "combat/weapons/Weapon.h"
#include "support/OpenGate.h"

namespace velmora {
namespace {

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

}  // namespace
}  // namespace velmora
