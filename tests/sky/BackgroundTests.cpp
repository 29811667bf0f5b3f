/*
 * Skies for the sectors are authored as small assets, and their choice, lights, fog, scrolling and
 * speed are observed while the test world runs frame by frame. The fixture writes the records,
 * loads the configuration and only then lets Begin create the fight whose LevelBackgroundManager
 * shows a sky. A later sky is loaded over several frames, so Jump waits for its callback.
 * Distances follow from frames of an eighth of a second: 8 units a second move a plane by 1 per
 * frame, and a rock with speed 4 by 0.5. Event scenes and waiting event rewards are checked with
 * the same world.
 */
#include <gtest/gtest.h>

#include <cmath>

#include "combat/visuals/LevelBackgroundConfigManager.h"
#include "combat/visuals/LevelBackgroundManager.h"
#include "combat/visuals/SceneLightManager.h"
#include "core/scene/InterSceneContext.h"
#include "core/time/TimeManager.h"
#include "engine/Log.h"
#include "gamedb/TransactionDBManager.h"
#include "gamedb/model/Inventory.h"
#include "gamedb/model/Statistics.h"
#include "rules/EventConfigManager.h"
#include "rules/GameProgressManager.h"
#include "support/TestWorld.h"

using engine::Callback;
using engine::Object;
using engine::Template;
using engine::vec3;

namespace velmora {
namespace {

/// Two skies for the sectors up to 5, "Dawn" alone from 6 on, and none from 10 on.
struct BackgroundTest : testing::Test {
    // The records and their index have to exist before InitCo, which reads them. Both skies share
    // all numbers and differ in materials, view and last sector, so that a test can tell them
    // apart by the material's path.
    BackgroundTest() {
        for (const char* name : {"Dawn", "Dusk"}) {
            const std::string sky = name;
            test.Author(sky + "1.json", R"({ "type": "Material" })");
            test.Author(sky + "2.json", R"({ "type": "Material" })");
            test.Author("templates/" + sky + "View.json", R"({
                "position": [0, 7, 0],
                "ScrollingBackground": { "scrollingObjects": ["Rock"] },
                "Rock": { "InfiniteScrolling": { "minz": -8, "addz": 20, "speed": 4 } }
            })");
            test.Author(sky + ".json", R"({
                "type": "LevelBackgroundConfig", "Speed": 8,
                "Sectors": { "Ranges": [{ "From": 1, "To": )" +
                                           std::string(sky == "Dawn" ? "9" : "5") + R"( }] },
                "BackgroundMaterial1": ")" +
                                           sky + R"(1", "BackgroundMaterial2": ")" + sky + R"(2",
                "AmbientLight": { "Sky": [1, 0, 0, 1], "Intensity": 0.5 },
                "EnemyLight": { "Color": [0, 1, 0, 1], "Intensity": 3 },
                "Fog": { "Enabled": true, "Mode": "Exponential", "Density": 0.25, "End": 5 },
                "BackgroundObjects": [")" + sky +
                                           R"(View"]
            })");
        }
        test.Author("ConfigIndex/index_001.json",
                    R"({ "type": "ConfigAssetIndex", "files": ["Dawn", "Dusk"] })");
        // The planes start 15 apart at -10, 5, 20 and 35. One that falls below -20 is put behind
        // the last.
        test.Author("templates/Sky.json", R"({
            "ScrollingBackgroundPlane": {
                "Plane1": "A", "Plane2": "B", "Plane3": "C", "Plane4": "D",
                "StartZ": -10, "MinZ": -20, "DistZ": 15, "PositionPerspective": [1, 2, 3]
            },
            "A": { "position": [4, 0, 0], "MeshRenderer": {} }, "B": { "MeshRenderer": {} },
            "C": { "MeshRenderer": {} }, "D": { "MeshRenderer": {} }
        })");
        test.Author("templates/Fight.json",
                    R"({ "LevelBackgroundManager": { "ScrollingBackgroundPlane": "Sky" } })");
        engine::RunToEnd(configs.InitCo());
        SetSector(1);
    }

    void SetSector(int sector) {
        // Only the stored sector changes here. The sky stays until the next
        // UpdateSectorBackground.
        const_cast<transaction::db::Statistics&>(database.Statistics()).progress.SetSector(sector);
    }
    LevelBackgroundManager& Begin() {
        // Eight frames give the manager time to show its first sky. The returned reference is good
        // as long as this fight exists.
        engine::Assets::Load<Template>("Fight")->Instantiate();
        test.RunFrames(8);
        return *LevelBackgroundManager::Instance();
    }
    /// The sky that is shown after the next jump.
    std::string Jump() {
        bool arrived = false;
        LevelBackgroundManager::Instance()->UpdateSectorBackground(Callback<>::Do([&] { arrived = true; }));
        // The wait is limited, so a sky that doesn't arrive fails the test instead of hanging it.
        for (int frame = 0; frame < 8 && !arrived; ++frame) test.RunFrames();
        EXPECT_TRUE(arrived);
        return Shown();
    }
    std::string Shown() { return Sky().Material1() ? Sky().Material1()->Path() : "none"; }
    ScrollingBackgroundPlane& Sky() { return *test.world.Find<ScrollingBackgroundPlane>(); }
    Object& Rock() { return *test.world.FindObject("Rock"); }
    float PlaneAt(const char* name) { return Sky().Owner().Find(name)->LocalPosition().z; }

    TestWorld test;
    transaction::TransactionDBManager database;
    GameProgressManager progress;
    LevelBackgroundConfigManager configs;
    SceneLightManager lights;
};

TEST_F(BackgroundTest, EachJumpShowsAnotherSkyWhereThereIsAChoice) {
    // The authored ranges begin at 1, and sector 0 must still offer both skies.
    SetSector(0);
    Begin();
    std::string before = Shown();
    // A free choice between two skies would pass a single jump half of the time, but six in a row
    // only once in 64.
    for (int jump = 0; jump < 6; ++jump) {
        const std::string now = Jump();
        EXPECT_NE(now, before);
        before = now;
    }
    // Sector 7 has Dawn alone. Where there is no choice, avoiding the old sky must not leave the
    // jump without one.
    SetSector(7);
    EXPECT_EQ(Jump(), "Dawn1");
    EXPECT_EQ(Jump(), "Dawn1");

    // The recorder starts only now, so its lines come from the sector that has no sky.
    engine::LogRecorder log;
    SetSector(20);
    EXPECT_EQ(Jump(), "Dawn1") << "a sector without a sky keeps the old one, and the jump goes on";
    EXPECT_FALSE(log.Lines().empty());
}

TEST_F(BackgroundTest, ASkyBringsItsViewItsLightAndItsFog) {
    test.Author("templates/Lamp.json", R"({ "Light": {}, "SceneLightReference": { "Type": "EnemyLight" } })");
    // The lamps exist before the sky does, so its light has to reach lamps that are already
    // registered. The first takes the EnemyLight values, the second keeps the intensity 1 it was
    // created with.
    Object& lamp = engine::Assets::Load<Template>("Lamp")->Instantiate();
    Object& second = engine::Assets::Load<Template>("Lamp")->Instantiate();
    Begin();
    EXPECT_EQ(lamp.Get<engine::Light>()->Intensity, 3);
    EXPECT_EQ(lamp.Get<engine::Light>()->Color, engine::vec4(0, 1, 0, 1));
    EXPECT_EQ(second.Get<engine::Light>()->Intensity, 1) << "one lamp of each type counts";
    // When the lamp that didn't count goes away, it must not take the registered one's entry with
    // it.
    second.Destroy();
    test.RunFrames();
    EXPECT_EQ(lights.GetLight(SceneLightType::EnemyLight), lamp.Get<engine::Light>());

    const engine::Surroundings& now = engine::SceneSurroundings::Current();
    EXPECT_EQ(now.ambientSky, engine::vec4(1, 0, 0, 1));
    EXPECT_EQ(now.fogMode, engine::FogMode::Exponential);
    EXPECT_EQ(now.fogDensity, 0.25f);
    // The record gives an End of 5, which must be left out because its fog is exponential.
    EXPECT_NE(now.fogEnd, 5) << "only linear fog has an end";

    // The Ref turns false once its object is destroyed, so it can be asked after the jump, where a
    // plain reference would dangle.
    const engine::Ref<Object> view = Rock().Parent();
    EXPECT_EQ(view->Position(), vec3(0, 7, 0));
    Jump();
    test.RunFrames();
    EXPECT_FALSE(view) << "the old sky's view is destroyed";
    EXPECT_EQ(test.world.Find<ScrollingBackground>()->Owner().Position(), vec3(0, 7, 0));
}

TEST_F(BackgroundTest, FourPlanesPassWithoutEnd) {
    Begin();
    Jump();
    EXPECT_EQ(Sky().Owner().Position(), vec3(1, 2, 3));
    const float start = PlaneAt("A");
    test.RunFrames();
    // One frame is an eighth of a second, so 8 units a second are exactly 1 unit.
    EXPECT_EQ(PlaneAt("A"), start - 1) << "the planes move 8 units a second";
    // Scrolling may change only z; the offset of 4 from the template has to survive.
    EXPECT_EQ(Sky().Owner().Find("A")->LocalPosition().x, 4);
    const auto material = Sky().Owner().Find("A")->Get<engine::MeshRenderer>()->SharedMaterial();
    EXPECT_EQ(material, Sky().Material1());
    EXPECT_EQ(Sky().Owner().Find("B")->Get<engine::MeshRenderer>()->SharedMaterial(), Sky().Material2());

    while (PlaneAt("A") < PlaneAt("B")) test.RunFrames();
    EXPECT_EQ(PlaneAt("A"), PlaneAt("D") + 15) << "the first plane has become the last";
    // "A" leaves at -21, the first position below -20. "B" follows 15 behind it and is at -6 then,
    // and "A" goes 15 behind "D".
    EXPECT_EQ(PlaneAt("B"), -21 + 15);
    EXPECT_EQ(Sky().Owner().Find("A")->Get<engine::MeshRenderer>()->SharedMaterial(), material);

    const float rock = Rock().LocalPosition().z;
    float before = rock;
    // A hundred frames move the rock by 50 units, so it passes its span of 20 at least twice.
    for (int frame = 0; frame < 100; ++frame) {
        test.RunFrames();
        const float now = Rock().LocalPosition().z;
        // Exact comparison works because 0.5 and 20 have no rounding error as floats. A wrap adds
        // 20 to the position reached, so the part of the step beyond the edge isn't lost.
        EXPECT_TRUE(now == before - 0.5f || now == before - 0.5f + 20) << now << " after " << before;
        EXPECT_GE(now, -8);
        before = now;
    }
}

TEST_F(BackgroundTest, ARockKeepsItsShapeWhileItTurnsForHours) {
    engine::Object& rock = engine::Object::Create("Rock");
    RandomFloating& floating = rock.Add<RandomFloating>();
    test.RunFrames(2);
    // At eight frames a second these are almost seven hours. Each turn adds a little rounding
    // error to the rotation; unless its length is brought back to 1, the error grows and distorts
    // the rock.
    for (int frame = 0; frame < 200000; ++frame) floating.OnUpdate();
    EXPECT_NEAR(glm::length(rock.LocalRotation()), 1, 1e-6);
}

TEST_F(BackgroundTest, JumpsAndTheHyperDriveRushThroughSpace) {
    LevelBackgroundManager& manager = Begin();
    const auto factor = [&] { return Sky().SpeedFactor; };
    manager.HyperspeedInAnim(false);
    test.RunFrames(8);
    EXPECT_GT(factor(), 1);
    // Eight of the sixteen frames have passed. An even rise from 1 to 10 would be at 5.5 by now.
    EXPECT_LT(factor(), 5) << "the acceleration begins gently";
    test.RunFrames(8);
    EXPECT_FLOAT_EQ(factor(), 10);
    test.RunFrames(8);
    EXPECT_FLOAT_EQ(factor(), 10) << "the speed stays until it is changed";

    // The new factor multiplies the hyperspeed of 10. After two frames the speed is halfway from
    // 10 to 50, at 30; the next change turns round there and is halfway back to 10 at 20.
    manager.SetSpeedFactor(5);
    test.RunFrames(2);
    EXPECT_FLOAT_EQ(factor(), 30);
    manager.SetSpeedFactor(1);
    test.RunFrames(2);
    EXPECT_FLOAT_EQ(factor(), 20) << "the change starts from the speed that was reached";
    const float rock = Rock().LocalPosition().z;
    test.RunFrames();
    // The rock moves 0.5 times the factor in a frame and may wrap by 20 on the way. Adding 40
    // keeps the difference positive, and the remainder by 20 removes the wrap from both sides.
    EXPECT_FLOAT_EQ(std::fmod(rock - Rock().LocalPosition().z + 40, 20), std::fmod(0.5f * factor(), 20))
        << "objects in front of the sky speed up, too";

    // The change to factor 10 is still under way. With time stopped, neither the transition nor
    // the planes may go on, although frames are run.
    TimeManager::Instance().SetTimeFactor(0);
    const float still = factor(), plane = PlaneAt("A");
    test.RunFrames(4);
    EXPECT_EQ(factor(), still);
    EXPECT_EQ(PlaneAt("A"), plane);
    // The rest of the test needs time to pass again.
    TimeManager::Instance().SetTimeFactor(1);

    manager.KillTransition();
    test.RunFrames(4);
    EXPECT_FLOAT_EQ(factor(), 1);
    manager.HyperspeedOutAnim(true);
    test.RunFrames(3);
    EXPECT_FLOAT_EQ(factor(), 1);
}

TEST_F(BackgroundTest, TheFirstSkyIsThereAtOnceAndALateOneIsDropped) {
    Object& fight = engine::Assets::Load<Template>("Fight")->Instantiate();
    bool called = false;
    const auto note = Callback<>::Do([&] { called = true; });
    // No frame has run since the fight was created, so the first sky must be shown and reported
    // within this call.
    LevelBackgroundManager::Instance()->UpdateSectorBackground(note);
    EXPECT_TRUE(called);
    const auto* const shown = test.world.Find<ScrollingBackground>();
    EXPECT_NE(shown, nullptr);

    called = false;
    LevelBackgroundManager::Instance()->UpdateSectorBackground(note);
    // The second sky is still on its way. Its callback belongs to a fight that is gone and must
    // not be called, while the sky already shown stays in the world.
    fight.Destroy();
    test.RunFrames(8);
    EXPECT_FALSE(called) << "the fight ended while its next sky was loading";
    EXPECT_EQ(LevelBackgroundManager::Instance(), nullptr);
    EXPECT_EQ(test.world.Find<ScrollingBackground>(), shown);
}

TEST_F(BackgroundTest, AnEventHasASkyOfItsOwn) {
    test.Author("Bosses.json", R"({ "type": "EventBossConfig", "Bosses": [], "Background": "Dusk" })");
    test.Author("Raid.json", R"({ "type": "EventConfig", "Id": "raid", "EventBossConfig": "Bosses" })");
    test.Author("ConfigIndex/index_025.json", R"({ "type": "ConfigAssetIndex", "files": ["Raid"] })");
    test.Author("scenes/eventBosses.json", R"({ "Fight": { "use": "Fight" } })");
    EventConfigManager events;
    engine::RunToEnd(events.InitCo());
    // The event id has to be set, and the events loaded, before the scene starts, because the
    // fight picks its sky by them.
    util::InterSceneContext::Instance().Set(util::SceneKeys::GameEventId, "raid");
    // Sector 7 knows only Dawn, so Dusk can come from nothing but the event.
    SetSector(7);  // where sectors are under another sky
    test.world.LoadScene("eventBosses");
    test.RunFrames(10);
    EXPECT_EQ(Shown(), "Dusk1");

    // An id without a record brings no sky: the old one stays, and the callback isn't called.
    util::InterSceneContext::Instance().Set(util::SceneKeys::GameEventId, "another");
    bool called = false;
    LevelBackgroundManager::Instance()->UpdateSectorBackground(Callback<>::Do([&] { called = true; }));
    test.RunFrames(4);
    EXPECT_FALSE(called);
    EXPECT_EQ(Shown(), "Dusk1");
    // The context is shared beyond this test, so the id must not be left behind for the next one.
    util::InterSceneContext::Instance().Clear(util::SceneKeys::GameEventId);
}

TEST_F(BackgroundTest, AnEventsNextRewardWaitsOnceThePlayerHasTheTokens) {
    test.Author("Rewards.json", R"({ "type": "EventRewardListConfig", "RewardList": [
        { "NeededTokens": 100, "Rewards": [] }, { "NeededTokens": 50, "Rewards": [] } ] })");
    // Both records describe the same event with the same id and differ only in Enabled. They are
    // named after that value, so waits can choose one by its file name.
    for (const char* running : {"true", "false"})
        test.Author(std::string(running) + ".json",
                    R"({ "type": "EventConfig", "Id": "raid", "Token": "RepairKit", "Rewards": "Rewards",
                         "Timing": { "timings": [{ "Type": "TimeRange", "StartTime": "2026-03-01", "EndTime": "2026-03-03" }] },
                         "Enabled": )" +
                        std::string(running) + "}");
    auto& tokens = const_cast<transaction::db::Inventory&>(database.Inventory()).Consumables;
    auto& taken = const_cast<transaction::db::Statistics&>(database.Statistics()).events;
    const auto waits = [&](const std::string& event) {
        test.Author("ConfigIndex/index_025.json",
                    R"({ "type": "ConfigAssetIndex", "files": [")" + event + R"("] })");
        // The index was just written anew under the same path. Fresh assets make the new manager
        // read it instead of a copy loaded before.
        engine::Assets fresh;
        EventConfigManager events;
        engine::RunToEnd(events.InitCo());
        return events.HasUntakenRewards();
    };
    tokens.SetItemCount(ConsumableItemType::RepairKit, 99);
    EXPECT_FALSE(waits("true")) << "only the next reward counts, not a cheaper one behind it";
    // The number of rewards taken picks the next one from the list. With none taken that is the
    // first, which needs 100 tokens, so 99 fail even though the second needs only 50.
    tokens.SetItemCount(ConsumableItemType::RepairKit, 100);
    EXPECT_TRUE(waits("true"));
    EXPECT_FALSE(waits("false")) << "the event is over";
    // Taking a reward only raises the count; the 100 tokens stay and cover the 50 of the second.
    // After two the count has reached the end of the list, and nothing waits any more.
    taken.IncTakenReward("raid");
    EXPECT_TRUE(waits("true"));
    taken.IncTakenReward("raid");
    EXPECT_FALSE(waits("true")) << "all rewards are taken";
}

}  // namespace
}  // namespace velmora
