// The game's own enemies, each alone against the ship, and together in their waves.

#include <filesystem>
#include <map>

#include "abilities/RealFight.h"
#include "combat/enemies/Chest.h"
#include "combat/enemies/EnemyManager.h"
#include "rules/SectorBalancing.h"
#include "script/CommandGroupHandler.h"
#include "script/MiniStateMachine.h"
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

/// Each enemy does a million damage, so that other hits on the ship make no difference.
TEST_F(RealFight, EveryKindOfEnemyHurtsTheShip) {
    engine::RunToEnd(balancing::SectorBalancing::Instance().InitCo());
    const OpenGate gate;
    int kinds = 0;
    for (const auto& file : std::filesystem::directory_iterator(SOURCE_DIR "/assets/templates/enemies")) {
        const std::string name = file.path().stem();
        SCOPED_TRACE(name);
        const auto source = engine::Assets::Load<engine::Template>("enemies/" + name);
        if (!source->Get<Prefetchable>()) continue;  // a base template of the others
        ++kinds;
        engine::Object& object = *PooledObjectManager::Instance().GetObject(source, {6, 0, 34});
        object.SetRotation(engine::FromEuler({0, 180, 0}));
        const auto flight = statemachine::MiniStateMachine::Create({});
        flight->Context().SetGameObject(object, true, true);  // as a wave does; its guns fire from now on
        object.Get<Destructible>()->SetMaxHealth(1e12);
        object.Get<Enemy>()->DistributeDamage(1e6);

        ship->Destructible().SetDamage(0);
        RunFrames(10 * 30);
        EXPECT_GT(ship->Destructible().ReceivedDamage(), 3e5);
        PooledObjectManager::Instance().ReleaseObject(object);
        RunFrames(6 * 30);  // until the last shots are gone
    }
    EXPECT_GE(kinds, 12);
}

/// Enemies in the same place would look like one.
TEST_F(RealFight, NoTwoEnemiesOfAWaveStayInOnePlace) {
    engine::RunToEnd(balancing::SectorBalancing::Instance().InitCo());
    for (const auto& target : targets) PooledObjectManager::Instance().ReleaseObject(target->Owner());
    int waves = 0;
    for (const auto& file : std::filesystem::directory_iterator(SOURCE_DIR "/assets/templates/waves")) {
        const std::string name = file.path().stem();
        statemachine::CommandGroupHandler handler;
        handler.ActivateGroup(engine::Assets::Load<engine::Template>("waves/" + name));
        std::map<std::pair<Enemy*, Enemy*>, int> together;  // for how many frames two of them touch
        int longest = 0;
        for (int frame = 0; frame < 40 * 30; ++frame) {
            RunFrames(1);
            handler.MakeInvincible(true);  // also enemies that have only just appeared
            const auto enemies = EnemyManager::Instance().GetAll();
            for (size_t i = 0; i < enemies.size(); ++i)
                for (size_t k = 0; k < i; ++k) {
                    int& frames = together[{enemies[i], enemies[k]}];
                    const bool touch = glm::distance(enemies[i]->Position(), enemies[k]->Position()) < 2;
                    frames = touch ? frames + 1 : 0;
                    longest = std::max(longest, frames);
                }
        }
        EXPECT_LT(longest, 15) << name;
        waves += !together.empty();
        handler.KillActiveGroup();
        RunFrames(60);
    }
    EXPECT_GE(waves, 30);
}

/// So the player sees the bomb coming. The first of the two Citadels is taken away while it does so.
TEST_F(RealFight, TheCitadelDrawsItselfTogetherBeforeItDropsABomb) {
    engine::RunToEnd(balancing::SectorBalancing::Instance().InitCo());
    const auto size = [&] {
        const engine::Object* hull = world.FindObject("Citadel/Hull");
        return hull ? hull->LocalScale().x : 1;
    };
    const auto isBombThere = [&] { return world.FindObject("BombDrop") != nullptr; };
    const auto framesUntil = [&](const auto& what) {
        int frames = 0;
        while (!what() && frames < 30 * 30) RunFrames(1), ++frames;
        return frames;
    };
    for (const bool isLost : {true, false}) {
        SCOPED_TRACE(isLost);
        statemachine::CommandGroupHandler handler;
        handler.ActivateGroup(engine::Assets::Load<engine::Template>("groups/bosses/Citadel"));
        RunFrames(5 * 30);
        EXPECT_EQ(size(), 1);
        framesUntil([&] { return size() < 0.9f; });
        ASSERT_LT(size(), 0.9f);
        EXPECT_FALSE(isBombThere());
        if (!isLost) {
            EXPECT_GT(framesUntil(isBombThere), 15);
            ASSERT_TRUE(isBombThere());
        }
        handler.KillActiveGroup();
        RunFrames(60);
    }
}

/// For example while a menu is open.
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
