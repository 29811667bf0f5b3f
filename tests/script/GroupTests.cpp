/*
 * Runs authored groups of scripted enemies through a real handler, frame by frame, and checks
 * which ships and callbacks come out. Tests write a template as JSON, hand it to the handler, run
 * frames and let ships die or leave by hand. What happened is read from two texts whose order
 * matters: events holds the handler's callbacks, TestCmd::Log the steps of the test command. The
 * list of ships, that log and the OnStep hook are static, so a test that goes through several
 * rounds has to clear what it reads. The last tests check which boss, lesson or chest group is
 * chosen.
 */
#include <filesystem>

#include "Flight.h"
#include "script/CommandGroupHelper.h"

namespace velmora::statemachine {
namespace {

using engine::Callback;
using State = CommandGroupHandler::HandlerState;

// Each of the three copies spawns one ship and then waits without end, so a copy is over only when
// its ship goes or the group is killed.
constexpr const char* kWave =
    R"("Ships": { "StateMachine": { "Repeat": true, "RepeatCount": 3, "RepeatDelay": 0.5,
        "CommandList": [{ "Spawn": "Ship" }, { "Wait": { "Infinite": true } }] } })";

class GroupTest : public FlightTest {
protected:
    // Completions go into the same text as the notes of Start, so one comparison checks both that
    // they came and in which order.
    GroupTest() {
        handler.GroupCompleted += Callback<CommandGroupHandler&>::Do([&](auto&) { events += "completed "; });
    }
    // Returns as soon as the handler has left the loading state. That needn't mean that the group
    // is active: it may already be over, as with a reducedCount of 0. The default of -1 sets no
    // limit on the ships.
    void Start(const std::shared_ptr<engine::Template>& group, int reducedCount = -1) {
        handler.ActivateGroup(group, reducedCount, Note("started "));
        RunUntil([&] { return handler.State() != State::PrefetchingGroup; });
    }
    // Gives up after 100 rounds, so a condition that never comes true fails the test instead of
    // hanging it. The condition is asked once more at the end and must therefore have no side
    // effects.
    void RunUntil(const std::function<bool()>& done) {
        for (int i = 0; i < 100 && !done(); ++i) test.RunFrames();
        EXPECT_TRUE(done());
    }
    // Copies the pointer, not the text, so the word has to outlive the callback; string literals
    // do. The callback also writes to this fixture and mustn't be called after it is gone.
    Callback<> Note(const char* word) {
        return Callback<>::Do([=, this] { events += word; });
    }
    static size_t Ships() { return TestShip::InFight.size(); }

    CommandGroupHandler handler;
    std::string events;
};

// The delay of 0.5 passes within four frames, but two delays don't, hence one more ship after each
// four.
TEST_F(GroupTest, CopiesStartOneAfterTheOther) {
    Start(Group("Wave", kWave));
    EXPECT_EQ(events, "started ");
    EXPECT_EQ(Ships(), 1u);
    test.RunFrames(4);
    EXPECT_EQ(Ships(), 2u);
    test.RunFrames(4);
    EXPECT_EQ(Ships(), 3u);
    // No frame runs between the deaths and the checks: the last death has to complete the group
    // within its own call. The loop counts on a dead ship keeping its index.
    for (size_t i = 0; i < 3; ++i) Ship(i).Die();
    EXPECT_EQ(events, "started completed ");
    EXPECT_EQ(handler.State(), State::NoGroupActive);
    EXPECT_EQ(handler.CurrentGroup(), nullptr);
    // Dead ships go back to their pool for reuse, three here.
    EXPECT_EQ(PooledObjectManager::Instance().FindPool("Ship")->PooledCount(), 3);
}

// The files are deleted at the end of the first round, so the second start has to work with the
// loaded template and what the first round left in memory.
TEST_F(GroupTest, StartsWithoutReadingItsFilesAgain) {
    const auto wave = Group("Wave", kWave);
    for (int start = 0; start < 2; ++start) {
        // Ships of the round before would otherwise keep the low indices, and Ship(i) would reach
        // those instead of the new ones.
        TestShip::InFight.clear();
        Start(wave);
        test.RunFrames(8);
        // Stops the test here on a wrong count, because the next line would reach for ships that
        // don't exist.
        ASSERT_EQ(Ships(), 3u);
        for (size_t i = 0; i < 3; ++i) Ship(i).Die();
        std::filesystem::remove_all(test.platform.folder + "/templates");
    }
}

// The last ship of each wave dies in its first moment: script, group, handler and the next wave all follow in
// one call.
TEST_F(GroupTest, AWaveThatEndsStartsTheNextOne) {
    const auto wave = Group("Wave", R"("StateMachine": { "CommandList": [{ "Spawn": "Ship" }, { "Wait": 0 },
        { "WaitForBossCondition": "x" }, { "WaitForBossCondition": "never" }] })");
    int waves = 0;
    // Activates the next wave while the handler is still reporting the end of the last one, so its
    // state has to be reset before it calls out. The fifth completion starts nothing and ends the
    // chain.
    handler.GroupCompleted += Callback<CommandGroupHandler&>::Do([&](auto&) {
        if (++waves < 5) handler.ActivateGroup(wave);
    });
    TestCmd::OnStep = [&] { Ship(Ships() - 1).Die(); };
    handler.ActivateGroup(wave);
    RunUntil([&] { return waves == 5; });
    // One x for each of the five waves. The command named never stays out of the log because the
    // ship's death ends the script while x is still at work.
    EXPECT_EQ(TestCmd::Log, "xxxxx");
    test.RunFrames();
    EXPECT_EQ(test.world.Find<CommandGroup>(true), nullptr);
}

// A brings three ships, C two and B none, five in all. A limit of 2 or 4 cuts the ships to that
// number, while 9 is more than the group has and changes nothing.
TEST_F(GroupTest, SpawnsOnlyAsManyEnemiesAsAreLeft) {
    const auto group = Group("Mixed", R"(
        "A": { "StateMachine": { "Repeat": true, "RepeatCount": 3, "CommandList": [{ "Spawn": "Ship" }, { "Wait": 9 }] } },
        "B": { "StateMachine": { "CommandList": [{ "WaitForBossCondition": "b" }] } },
        "C": { "StateMachine": { "Repeat": true, "RepeatCount": 2, "CommandList": [{ "Spawn": "Ship" }, { "Wait": 9 }] } })");
    // The first element is spelled out as a pair because the type of the list is deduced from it;
    // the braces after it couldn't tell.
    for (const auto& [left, ships] : {std::pair(2, 2u), {4, 4u}, {5, 5u}, {9, 5u}, {-1, 5u}}) {
        TestShip::InFight.clear();
        Start(group, left);
        test.RunFrames(2);
        EXPECT_EQ(Ships(), ships) << left << " enemies left in the sector";
        handler.KillActiveGroup();
        // Killing the group isn't enough to end it, since its ships fade out first. Once they have
        // left, the handler is free for the next round.
        for (size_t i = 0; i < ships; ++i) Ship(i).Leave();
        EXPECT_EQ(handler.State(), State::NoGroupActive);
    }
    // B ran in each of the five rounds, even with two enemies left: a script without ships isn't
    // cut by the limit.
    EXPECT_EQ(TestCmd::Log, "bbbbb");
    events.clear();

    // Without enemies left, the group is over before its owner hears that it has started.
    Start(Group("Ships", kWave), 0);
    EXPECT_EQ(events, "completed started ");
}

// One ship of A and three of B make four bosses, so each gets 10 / 4 = 2.5 a second.
TEST_F(GroupTest, BossesShareTheirDamage) {
    AddSectors();  // bosses do 10 a second
    const auto group = Group("Fleet", R"(
        "A": { "StateMachine": { "CommandList": [{ "Spawn": "Ship" }, { "Wait": 9 }] } },
        "B": { "StateMachine": { "Repeat": true, "RepeatCount": 3, "CommandList": [{ "Spawn": "Ship" }, { "Wait": 9 }] } })",
                             "EliteBoss");
    Start(group);
    test.RunFrames(2);
    ASSERT_EQ(Ships(), 4u);
    for (size_t i = 0; i < 4; ++i) EXPECT_EQ(Ship(i).bossDps, 2.5);
    EXPECT_TRUE(Ship(0).isElite);
    handler.SetBossDamage(7);
    Ship(0).Die();
    Ship(1).damage = 8;
    // The 8 set on ship 1 comes back, not the 7 given to the handler before, so the damage is read
    // from the ships.
    EXPECT_EQ(handler.GetBossDamage(), 8);
    handler.MakeInvincible(true);
    EXPECT_TRUE(Ship(1).isInvincible);
    EXPECT_FALSE(Ship(0).isInvincible);  // the pool may have handed it out again
}

// While a group is active, a second one is turned down with a log line, whether it comes as a
// template or by name. The running group goes on, and the callback of the refused one is never
// called.
TEST_F(GroupTest, RefusesASecondGroup) {
    const auto wave = Group("Wave", kWave);
    Start(wave);
    // Created after the first start, so it holds just the lines of the refusals.
    const engine::LogRecorder lines;
    handler.ActivateGroup(wave, -1, Note("again "));
    handler.ActivateGroup(WeakCommandGroupReference("Wave"), -1, Note("again "));
    test.RunFrames(3);
    // The text has to match what the handler writes, spelling included.
    EXPECT_TRUE(lines.Has("Trying to Actviate Group Wave(Default) while state is: GroupActive"));
    EXPECT_TRUE(lines.Has("Trying to Actviate Group reference Wave while state is: GroupActive"));
    EXPECT_EQ(events, "started ");
    // Nothing is checked afterwards; the call merely has to return.
    handler.ActivateGroup(nullptr);
}

TEST_F(GroupTest, CanBeKilledAtAnyTime) {
    const auto wave = Group("Wave", kWave);
    const auto killed = Note("killed ");
    // With no group to kill, the callback still comes, but in a later frame and not within the
    // call.
    handler.KillActiveGroup(killed);
    EXPECT_EQ(events, "");
    test.RunFrames();
    EXPECT_EQ(events, "killed ");

    // While the group is loaded, from a template and by its name.
    handler.ActivateGroup(wave, -1, Note("started "));
    // The load is still under way here. The kill must win: five frames later there is one more
    // killed, and started was never called.
    handler.KillActiveGroup(killed);
    test.RunFrames(5);
    EXPECT_EQ(events, "killed killed ");
    handler.ActivateGroup(WeakCommandGroupReference("Wave"), -1, Note("started "));
    handler.KillActiveGroup(killed);
    test.RunFrames(5);
    EXPECT_EQ(events, "killed killed killed ");
    EXPECT_EQ(Ships(), 0u);
    EXPECT_EQ(test.world.Find<CommandGroup>(true), nullptr);

    // From within its own first command. Copies that haven't begun yet never do.
    TestCmd::OnStep = [&] { handler.KillActiveGroup(killed); };
    const auto suicidal = Group("Suicidal", R"(
        "A": { "StateMachine": { "Repeat": true, "RepeatCount": 2, "CommandList": [{ "WaitForBossCondition": "a" }, { "Wait": 9 }] } },
        "B": { "StateMachine": { "CommandList": [{ "WaitForBossCondition": "b" }, { "Wait": 9 }] } })");
    // The kill callbacks of the earlier parts would otherwise stand in front of the two that are
    // compared below.
    events.clear();
    Start(suicidal);
    // The group is killed while it is being started, so its owner hears of the kill before it
    // hears of the start.
    EXPECT_EQ(events, "killed started ");
    // The a is the step itself and the -a tells that command of the end. Neither the second copy
    // of A nor B leaves a trace.
    EXPECT_EQ(TestCmd::Log, "a-a");
    EXPECT_EQ(handler.State(), State::NoGroupActive);
}

// The main script starts two escorts under one identifier and waits for them, then its own ship
// dies. With DestroyChilds the escorts fade out and the group is complete at once. Without it they
// fly on until their wait of 2 is over, and the group completes only then.
TEST_F(GroupTest, GroupsBesideAScriptEndWithItOrByThemselves) {
    // The returned template isn't needed: authoring it is enough for the scripts below to find it
    // by its name.
    Group("Escort", R"("StateMachine": { "CommandList": [{ "Spawn": "Ship" }, { "Wait": 2 }] })");
    for (const bool together : {true, false}) {
        TestShip::InFight.clear();
        TestCmd::Log.clear();
        events.clear();
        const std::string start = std::string(R"({ "SpawnSubCommandGroup": { "Identifier": "escort",
            "CommandGrpReference": "Escort", "DestroyChilds": )") +
                                  (together ? "true" : "false") + " } }, ";
        // The two rounds use different names because their scripts differ.
        Start(Group(together ? "Chief" : "Lord",
                    R"("StateMachine": { "CommandList": [{ "Spawn": "Ship" }, )" + start + start +
                        R"({ "WaitForSubCommandGroup": "escort" }, { "WaitForBossCondition": "alone" }] })"));
        EXPECT_EQ(TestCmd::Log, "");
        // The escorts are loaded by name and may need some frames to appear. Ship 0 is the one of
        // the main script, ships 1 and 2 are the escorts.
        RunUntil([] { return Ships() == 3; });
        Ship(0).Die();
        EXPECT_EQ(events, together ? "started completed " : "started ");
        EXPECT_EQ(static_cast<bool>(Ship(1).fading), together);
        if (together) Ship(1).Leave(), Ship(2).Leave();
        test.RunFrames(20);
        EXPECT_EQ(events, "started completed ");
        // The main script ended with its ship while it was waiting, so the command after the wait
        // is never reached.
        EXPECT_EQ(TestCmd::Log, "");
        EXPECT_EQ(test.world.Find<CommandGroup>(true), nullptr);
    }
}

// Destroys the handler right after the request and after one and three frames. In each case no
// group object may remain, although nobody is left to kill it.
TEST_F(GroupTest, AHandlerThatGoesLeavesNothingBehind) {
    const auto wave =
        Group("Short", R"("StateMachine": { "CommandList": [{ "Spawn": "Ship" }, { "Wait": 1 }] })");
    for (const int frames : {0, 1, 3}) {
        auto brief = std::make_unique<CommandGroupHandler>();
        brief->ActivateGroup(wave);
        test.RunFrames(frames);
        brief = nullptr;
        test.RunFrames(12);
        EXPECT_EQ(test.world.Find<CommandGroup>(true), nullptr) << frames;
    }
}

// Two copies share one tutorial object, which reports taps and signals. After the first tap one
// copy waits for the signal, the other for a second tap. That tap and the signal then let both
// finish: a, then b of the first copy and a and b of the second give abab.
TEST_F(GroupTest, ConditionsAndSignalsAreWaitedFor) {
    const auto group = Group("Waiting", R"("StateMachine": { "Repeat": true, "RepeatCount": 2,
        "RepeatDelay": 0.5, "CommandList": [{ "WaitForCondition": "tapped(fire) " }, { "WaitForBossCondition": "a" },
        { "WaitForSignal": "go" }, { "WaitForBossCondition": "b" }] })");
    Start(group);
    // The first copy notices the tap; the second doesn't wait for it yet.
    tutorial.SimulateButtonClick("fire");
    test.RunFrames(8);
    EXPECT_EQ(TestCmd::Log, "a");
    tutorial.SimulateButtonClick("fire");
    tutorial.SetSignal("go");
    test.RunFrames(2);
    EXPECT_EQ(TestCmd::Log, "abab");
    EXPECT_EQ(events, "started completed ");
}

// ---- which group comes ----

class ChoiceTest : public FlightTest {
protected:
    // The scripts are empty because only the choice of a group is tested. The block covers sectors
    // 1 to 10 and repeats, so sector 17 is treated like sector 7. The files have to exist before
    // InitCo reads them.
    ChoiceTest() {
        const char* empty = R"("StateMachine": {})";
        for (const char* name : {"Boss1", "Boss2", "Boss3"}) Group(name, empty, "Boss");
        test.Author("Block.json", R"({ "type": "EnemyBlockConfig", "EnemyBlocks": { "Entries": [
            { "Range": { "From": 1, "To": 10 }, "Groups": ["Boss1"] } ] },
            "BossList": { "Entries": [{ "Sectors": [7], "BossGroups": ["Boss1", "Boss2", "Boss3"] }] } })");
        Author("EnemyGroupsConfig", R"("EnemyBlocks": [{ "Repeatable": true, "EnemyBlock": "Block" }])");
        RunToEnd(sectors.InitCo());
    }
    // Takes quoted names separated by commas, writes them as the index and has the helper read it
    // again. Templates should be authored before.
    void Index(const std::string& files) {
        test.Author("ConfigIndex/index_021.json",
                    R"({ "type": "ConfigAssetIndex", "files": [)" + files + "] }");
        RunToEnd(helper.InitCo());
    }
    CommandGroupHelper helper;
};

TEST_F(ChoiceTest, ASectorKeepsItsBossAndTheRandomSequence) {
    EXPECT_EQ(helper.GetBossGroup(6), nullptr);
    std::set<std::string> bosses;
    // Goes through the 20 sectors 7, 17 up to 197, which all fall on the boss sector of the
    // repeated block.
    for (int sector = 7; sector < 200; sector += 10) {
        const auto state = test.platform.random.Save();
        const auto boss = helper.GetBossGroup(sector);
        EXPECT_EQ(helper.GetBossGroup(sector), boss);
        // The choice may not use up numbers of the shared random generator, or looking at a boss
        // would change what is drawn later.
        EXPECT_EQ(test.platform.random.Save(), state);
        bosses.insert(boss->Path());
    }
    EXPECT_EQ(bosses.size(), 3u);
    EXPECT_EQ(helper.GetRandomLevelGroup()->Path(), "Boss1");
}

TEST_F(ChoiceTest, LessonsFollowEachOtherAndChestsComeByChance) {
    StartGame();
    const auto author = [&](const std::string& name, const std::string& type, const std::string& conditions,
                            const std::string& commands) {
        test.Author("templates/" + name + ".json",
                    R"({ "CommandGroup": { "Type": ")" + type + R"(", "Conditions": [)" + conditions +
                        R"(] }, "StateMachine": { "CommandList": [)" + commands + "] } }");
    };
    author("First", "Tutorial", R"("not tutorial(FIRST) ")", R"({ "WaitForBossCondition": "1" })");
    author("Second", "Tutorial", R"("tutorial(FIRST) ")",
           R"({ "WaitForBossCondition": "2" }, { "Wait": 1 })");
    author("Gold1", "GoldChest", "", "");
    author("Gold2", "GoldChest", "", "");
    author("Gold3", "GoldChest", R"("tutorial(NEVER) ")", "");
    // Second is listed before First, so the order of the lessons has to come from their conditions
    // and not from the index.
    Index(R"("Second", "First", "Gold1", "Gold2", "Gold3")");

    // The step of the first lesson sets the key that locks First and unlocks Second, so the next
    // lesson can follow within the same call.
    TestCmd::OnStep = [&] { tutorial.SetTutorialKey("FIRST", true); };
    tutorial.TriggerTutorial();
    EXPECT_EQ(TestCmd::Log, "12");
    // Second still has its wait of 1 ahead, and no frame has run.
    EXPECT_TRUE(tutorial.TutorialActive());

    std::set<std::string> chests;
    for (int i = 0; i < 50; ++i) chests.insert(helper.GetRandomGoldChestGroup()->Path());
    // Gold3 needs a key that is never set, so it may not turn up in any of the 50 draws.
    EXPECT_EQ(chests, (std::set<std::string>{"Gold1", "Gold2"}));
    EXPECT_EQ(helper.GetRandomSilverChestGroup(), nullptr);
}

}  // namespace
}  // namespace velmora::statemachine
