/*
 * Drives single scripts by hand, without a group or handler: a test creates a run, gives it an
 * object if needed, activates it and calls Update with chosen times. Commands that don't wait run
 * on within the same call. The outcome is read from TestCmd::Log, where a name stands for a step,
 * a name after a minus for a command told of the end, and an exclamation mark for the end of the
 * script. That order is what most checks are about.
 */
#include "Flight.h"

namespace velmora::statemachine {
namespace {

// Templates name these types in their JSON. The group tests use them as well without registering
// them there.
REGISTER_COMPONENT(TestShip);
REGISTER_COMPONENT(TestGun);
REGISTER_COMMAND(TestCmd);

class RunTest : public FlightTest {
protected:
    /// A run of an authored script, that notes its end as "!".
    std::shared_ptr<MiniStateMachine> Run(const std::string& commands, bool start = true) {
        // A fresh number for each script keeps a later one from meeting an earlier template of the
        // same name.
        const std::string name = "Script" + std::to_string(++scripts);
        const auto group = Group(name, R"("StateMachine": { "CommandList": )" + commands + "}");
        // The run gets its own copies of the commands, so that what they do while running doesn't
        // touch the template.
        auto run = MiniStateMachine::Create(group->Get<StateMachine>()->CommandList.Clone());
        // Has to be attached before Activate, because a script without waits ends within that
        // call.
        run->CommandCompleted += engine::Callback<MiniStateMachine&>::Do([](auto&) { TestCmd::Log += "!"; });
        // Pass false to set an object or a hook first; the caller then activates the run itself.
        if (start) run->Activate();
        return run;
    }
    engine::Object& Take(const std::string& name) {
        return *PooledObjectManager::Instance().GetObject(engine::Assets::Load<engine::Template>(name));
    }
    int scripts = 0;
};

// In the last case, left is set to 3 over the 9 added before. It falls to 2 and 1, which jump
// back, and then to 0, which doesn't: three times a, then b.
TEST_F(RunTest, GoesFromCommandToCommand) {
    struct {
        const char* script;
        const char* log;
    } const cases[] = {
        {R"([])", "!"},
        {R"([{ "WaitForBossCondition": "a" }, { "WaitForBossCondition": "b" }])", "ab!"},
        // Of two labels with one name the later one counts; without a label the script goes on.
        {R"([{ "Jump": "x" }, { "Label": "x" }, { "WaitForBossCondition": "a" }, { "Label": "x" }, { "WaitForBossCondition": "b" }])",
         "b!"},
        {R"([{ "Jump": "nowhere" }, { "WaitForBossCondition": "a" }])", "a!"},
        // Three rounds, counted by the script.
        {R"([{ "ContextVariable": { "VariableName": "left", "Action": "Add", "Value": 9 } },
             { "ContextVariable": { "VariableName": "left", "Value": 3 } }, { "Label": "again" },
             { "WaitForBossCondition": "a" }, { "ContextVariable": { "VariableName": "left", "Action": "Subtract", "Value": 1 } },
             { "Jump": { "JumpLabel": "again", "Condition": "variable(left) > 0" } }, { "WaitForBossCondition": "b" }])",
         "aaab!"},
    };
    for (const auto& [script, log] : cases) {
        TestCmd::Log.clear();
        // The returned run can be dropped at once, since none of these scripts waits.
        Run(script);
        EXPECT_EQ(TestCmd::Log, log) << script;
    }
}

// Even a wait of 0 holds the script until the first Update, so Run alone logs nothing. The two
// steps of 0.25 add up to exactly 0.5, which is enough to end that wait.
TEST_F(RunTest, WaitsOnlyInUpdates) {
    const auto run = Run(
        R"([{ "Wait": 0 }, { "WaitForBossCondition": "a" }, { "Wait": 0.5 }, { "WaitForBossCondition": "b" },
        "WaitForNextFrame", { "WaitForBossCondition": "c" }, { "Wait": { "Infinite": true } }])");
    EXPECT_EQ(TestCmd::Log, "");
    run->Update(0);
    EXPECT_EQ(TestCmd::Log, "a");
    run->Update(0.25f);
    EXPECT_EQ(TestCmd::Log, "a");
    run->Update(0.25f);
    EXPECT_EQ(TestCmd::Log, "ab");
    run->Update(0);
    // However much time passes, an infinite wait doesn't end; it takes the Kill below.
    run->Update(1e9f);
    EXPECT_EQ(TestCmd::Log, "abc");
    run->Kill();
    EXPECT_EQ(TestCmd::Log, "abc!");
}

// The jump goes back to its label without any wait between. The run breaks off such a loop and
// takes it up again in the next Update, so the call returns, and the warning is logged once rather
// than each time.
TEST_F(RunTest, ALoopWithoutAWaitGoesOnInTheNextFrame) {
    const engine::LogRecorder log;
    const auto run = Run(R"([{ "ContextVariable": "done" }, { "Label": "x" },
        { "Jump": { "JumpLabel": "x", "Condition": "variable(done) < 1" } }])");
    run->Update(0.1f);
    EXPECT_EQ(log.Count(engine::LogLevel::Warning), 1);
    // Changes the variable from outside. The condition no longer holds in the next Update, so the
    // script passes the jump and ends.
    run->Context().StoreVariable("done", 1);
    run->Update(0.1f);
    EXPECT_EQ(TestCmd::Log, "!");
}

// The ship dies in the middle of step a. The script ends there: b never runs, and no command is
// told of the end.
TEST_F(RunTest, AnObjectThatEndsStopsTheScriptAndIsForgotten) {
    const auto run = Run(R"([{ "WaitForBossCondition": "a" }, { "WaitForBossCondition": "b" }])", false);
    engine::Object& ship = Take("Ship");
    run->Context().SetGameObject(ship, false, true);
    EXPECT_TRUE(ship.Find("Gun")->Get<TestGun>()->isFiring);
    EXPECT_FALSE(ship.Find("SilentGun")->Get<TestGun>()->isFiring);
    TestCmd::OnStep = [&] { ship.Get<TestShip>()->Die(); };  // before the command says that it is done
    run->Activate();
    EXPECT_EQ(TestCmd::Log, "a!");
    EXPECT_EQ(run->Context().ContextGameObject(), nullptr);
    // The ship belongs to a pool and may live again. A run that still listened to it would log a
    // second end.
    ship.Get<TestShip>()->Die();  // in its next life
    EXPECT_EQ(TestCmd::Log, "a!");
}

TEST_F(RunTest, KillingAScriptDependsOnItsObject) {
    const char* script =
        R"([{ "WaitForBossCondition": "a" }, { "WaitForBossCondition": { "Name": "b", "Waits": true } }, { "WaitForBossCondition": "c" }])";
    // Without an object, the current command and all later ones are told of the end.
    Run(script)->Kill();
    // The a was done before and hears nothing more. The b is waiting and the c hasn't begun, and
    // both are told.
    EXPECT_EQ(TestCmd::Log, "ab-b-c!");

    // An object from a pool is released at once. That ends the script before any command can be told.
    TestCmd::Log.clear();
    auto run = Run(script, false);
    run->Context().SetGameObject(Take("Chest"), false, true);
    run->Activate();
    run->Kill();
    EXPECT_EQ(TestCmd::Log, "ab!");

    // A ship fades out first.
    TestCmd::Log.clear();
    run = Run(script, false);
    run->Context().SetGameObject(Take("Ship"), false, true);
    run->Activate();
    run->Kill();
    EXPECT_EQ(TestCmd::Log, "ab-b-c");
    // The end of the script is reported only when the ship is gone, not when Kill is called.
    Ship(0).Leave();
    EXPECT_EQ(TestCmd::Log, "ab-b-c!");

    // While the ship fades out, its script doesn't go on, even when a command is done.
    TestCmd::Log.clear();
    run = Run(R"([{ "Wait": 0.1 }, { "WaitForBossCondition": "a" }])", false);
    run->Context().SetGameObject(Take("Ship"), false, true);
    run->Activate();
    run->Kill();
    // One second is far more than the wait of 0.1, yet a isn't run. It was only told of the end,
    // hence -a without an a before it.
    run->Update(1);
    EXPECT_EQ(TestCmd::Log, "-a");
    // The ship of the part before is still in the list at index 0, so this one has index 1.
    Ship(1).Leave();
    EXPECT_EQ(TestCmd::Log, "-a!");
}

// Releases the last reference to a run while its own Update is on the stack, first from its
// completion callback and then from within a command. Update has to keep the run alive until it
// returns.
TEST_F(RunTest, CanBeDestroyedWhileItRuns) {
    std::shared_ptr<MiniStateMachine> run;
    const auto drop = [&] { run = nullptr; };
    const char* script =
        R"([{ "Wait": 0 }, { "WaitForBossCondition": "a" }, { "WaitForBossCondition": "b" }])";

    run = Run(script);
    run->CommandCompleted += engine::Callback<MiniStateMachine&>::Do([&](auto&) { drop(); });
    run->Update(0);
    EXPECT_EQ(run, nullptr);

    run = Run(script);
    TestCmd::OnStep = [&] { run ? run->Kill(), drop() : void(); };
    run->Update(0);
    // The first run gives ab! and is dropped at its end. The second is killed during a, so a and b
    // are told of the end, and b never steps.
    EXPECT_EQ(TestCmd::Log, "ab!a-a-b!");
}

// The anchor turns the script's z axis into the world's x axis: z = 5 becomes x = 10 + 5 = 15. Its
// scale of 3 is left out, or x would be 25.
TEST_F(RunTest, PositionsAreRelativeToTheAnchor) {
    engine::Object& anchor = engine::Object::Create("Anchor");
    anchor.SetPosition({10, 0, 0});
    anchor.SetRotation(engine::FromEuler({0, 90, 0}));
    anchor.SetLocalScale({3, 3, 3});
    const auto run = Run(R"([{ "TweenTo": { "Position": [0, 0, 5], "Rotation": [0, 350, 0] } },
        { "TweenTo": { "Position": [0, 0, 7], "Rotation": [0, 10, 0], "Duration": 1 } }, { "Wait": 1 }])",
                         false);
    engine::Object& ship = Take("Ship");
    run->Context().SetGameObject(ship, false, true);
    run->Activate(&anchor);
    EXPECT_NEAR(ship.Position().x, 15, 1e-4);
    run->Update(0.5f);  // halfway, the long way round
    // Halfway between 5 and 7 is 6, so x is 16. The angles are blended as plain numbers, and (350
    // + 10) / 2 gives 180 where the short way would give 0.
    EXPECT_NEAR(ship.Position().x, 16, 1e-4);
    EXPECT_NEAR(engine::ToEuler(run->Context().GetRotation()).y, 180, 1e-2);
    run->Update(0.5f);
    // The context answers in the anchor's terms, unlike the ship's own position.
    EXPECT_NEAR(run->Context().GetPosition().z, 7, 1e-4);
    run->Update(1);
    EXPECT_FALSE(ship.IsActive());  // a script that ends takes its ship along
}

}  // namespace
}  // namespace velmora::statemachine
