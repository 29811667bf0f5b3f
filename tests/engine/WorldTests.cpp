/*
 * Checks the life of objects and components in a World: the order of their hooks, late starts,
 * destruction, routines, templates, scenes and the arithmetic of positions. Most tests attach a
 * Witness, whose hooks write to one shared list, then run frames and compare the list with the
 * steps they expect. The list is emptied when it is read, so a test has to read it once after its
 * preparations to leave those out.
 */
#include <gtest/gtest.h>

#include <algorithm>

#include "engine/Log.h"
#include "engine/Template.h"
#include "engine/World.h"
#include "support/TestPlatform.h"

namespace engine {
namespace {

// Shared by all witnesses and all tests of this file, which is why the fixture clears it before
// each test.
std::vector<std::string> happened;

/// Writes down each hook that is called.
struct Witness : Component {
    std::string Text;
    Ref<Witness> Friend;
    std::vector<Ref<Object>> Others;
    // Makes the three members known by name, so that the templates below can set them from JSON.
    void Fields(FieldList& f) { f(FIELDS(Text, Friend, Others)); }
    void Note(const char* what) { happened.push_back(Owner().Name() + " " + what); }
    void OnCreate() override { Note("create"); }
    void OnActivate() override { Note("activate"); }
    void OnStart() override { Note("start"); }
    void OnUpdate() override {
        Note("update");
        // The member is emptied before the call, so the callback runs in one update only, and the
        // callback itself may set a new one without losing it.
        if (onUpdate) std::exchange(onUpdate, nullptr)();
    }
    void OnDeactivate() override { Note("deactivate"); }
    void OnDestroy() override { Note("destroy"); }
    Callback<> onUpdate;
};
REGISTER_COMPONENT(Witness);

struct Early : Witness {};
// The 1 puts Early into a phase that updates before that of a plain Witness, even if the component
// was created later.
REGISTER_COMPONENT(Early, 1);

struct WorldTest : testing::Test {
    WorldTest() { happened.clear(); }
    // Takes the steps and leaves an empty list, so the next check sees only what came after this
    // one.
    std::vector<std::string> Happened() { return std::exchange(happened, {}); }
    // Points the asset folder at the test's own one and writes the text there. It must come before
    // the template or scene is loaded.
    void Author(const std::string& path, const std::string& text) {
        Platform::Current().assetFolder = platform.folder;
        platform.files.Write(path, BytesOf(text));
    }
    using Steps = std::vector<std::string>;
    TestPlatform platform;
    Assets assets;
    World world;
};

TEST_F(WorldTest, HooksComeInOrderAndNewcomersWaitForTheNextFrame) {
    Object& object = Object::Create("a");
    object.Add<Witness>().onUpdate = Callback<>::Do([] { Object::Create("b").Add<Early>(); });
    EXPECT_EQ(Happened(), (Steps{"a create", "a activate"}));
    world.RunFrame(0.1f);
    // The object "b" is made in the middle of this frame: it gets create and activate at once, but
    // its start and first update wait for the next frame.
    EXPECT_EQ(Happened(), (Steps{"a start", "a update", "b create", "b activate"}));
    world.RunFrame(0.1f);
    EXPECT_EQ(Happened(), (Steps{"b start", "b update", "a update"}))
        << "components run by phase first, then in the order of their creation";
    object.SetActive(false);
    object.SetActive(true);
    world.RunFrame(0.1f);
    EXPECT_EQ(Happened(), (Steps{"a deactivate", "a activate", "b update", "a update"}))
        << "OnStart isn't called again after a reactivation";
}

TEST_F(WorldTest, ASwitchDuringUpdatesCountsFromTheNextFrame) {
    Object& sleeper = Object::Create("sleeper");
    sleeper.Add<Witness>();
    sleeper.SetActive(false);
    Object::Create("waker").Add<Early>().onUpdate = Callback<>::Do([&] { sleeper.SetActive(true); });
    Happened();
    world.RunFrame(0.1f);
    // The waker runs in the earlier phase, so the sleeper's turn would still come in this frame;
    // it has to be left out all the same.
    EXPECT_EQ(Happened(), (Steps{"waker start", "waker update", "sleeper activate"}));
    world.RunFrame(0.1f);
    EXPECT_EQ(Happened(), (Steps{"sleeper start", "waker update", "sleeper update"}));
}

TEST_F(WorldTest, AnObjectThatIsInactiveAtItsTurnStartsInTheNextFrame) {
    struct Switch : Component {
        Ref<Object> other;
        bool on = false;
        void OnStart() override { other->SetActive(on); }
    };
    Object& blinking = Object::Create("blinking");
    Object& first = Object::Create("first");
    // The components are added in the order Switch, Witness, Switch, although "blinking" is the
    // oldest object. So the first switch turns it off just before its turn and the last one turns
    // it on again just after it, and OnStart has to wait for the next frame.
    first.Add<Switch>().other = &blinking;
    blinking.Add<Witness>();
    Switch& last = Object::Create("last").Add<Switch>();
    last.other = &blinking;
    last.on = true;
    Happened();
    world.RunFrame(0.1f);
    EXPECT_EQ(Happened(), (Steps{"blinking deactivate", "blinking activate"}));
    world.RunFrame(0.1f);
    EXPECT_EQ(Happened(), (Steps{"blinking start", "blinking update"}));
}

TEST_F(WorldTest, DestroyedObjectsGoAtTheEndOfTheFrame) {
    Object& object = Object::Create("a");
    const Ref<Witness> witness = &object.Add<Witness>();
    Object::Create("child", &object).Add<Witness>();
    world.RunFrame(0.1f);
    Happened();
    object.Destroy();
    // Destroy only marks the object; references stay good until the frame ends.
    EXPECT_TRUE(witness);
    world.RunFrame(0.1f);
    // Neither object updates any more after Destroy, and both are deactivated before the first of
    // them gets its destroy hook.
    EXPECT_EQ(Happened(), (Steps{"a deactivate", "child deactivate", "a destroy", "child destroy"}));
    EXPECT_FALSE(witness);
    EXPECT_EQ(world.Find<Witness>(true), nullptr);
}

TEST_F(WorldTest, AnObjectThatLeavesADestroyedParentIsDestroyedOnce) {
    struct Homing : Witness {
        Ref<Object> home;
        // Moves the object out of the tree while that tree is being taken down. The override notes
        // nothing, so no "a deactivate" shows up in the list.
        void OnDeactivate() override { Owner().SetParent(home.Get()); }
    };
    Object& home = Object::Create("home");
    Object& away = Object::Create("away");
    Object::Create("a", &away).Add<Homing>().home = &home;
    Happened();
    away.Destroy();
    world.RunFrame(0.1f);
    EXPECT_EQ(Happened(), (Steps{"a destroy"}));
    home.Destroy();
    world.RunFrame(0.1f);
    // Had "a" still been listed under its new parent, destroying "home" would destroy it a second
    // time and write another step.
    EXPECT_EQ(Happened(), Steps{});
}

TEST_F(WorldTest, AnObjectThatIsAttachedToADestroyedOneIsDestroyedToo) {
    struct Grasping : Witness {
        Ref<Object> prey;
        // Attaches the prey when the destroy hooks are already running, so it joins the doomed
        // tree late and must still get both of its own hooks. This override notes nothing either,
        // hence no "hunter destroy" below.
        void OnDestroy() override { prey->SetParent(&Owner()); }
    };
    Object& prey = Object::Create("prey");
    const Ref<Witness> witness = &prey.Add<Witness>();
    Object& hunter = Object::Create("hunter");
    hunter.Add<Grasping>().prey = &prey;
    world.RunFrame(0.1f);
    hunter.Destroy();
    Happened();
    world.RunFrame(0.1f);
    EXPECT_EQ(Happened(), (Steps{"prey update", "hunter deactivate", "prey deactivate", "prey destroy"}));
    EXPECT_FALSE(witness);
    world.RunFrame(0.1f);
    EXPECT_EQ(Happened(), Steps{});
}

Routine Count(int* count) {
    // Has no end of its own, so the count stands still only when the routine is dropped along with
    // its component.
    for (;;) {
        ++*count;
        co_await EndOfFrame{};
    }
}

// Starts another routine from within the end of a frame, while the world is going through the
// waiting ones.
Routine StartLater(Witness* witness, Routine routine) {
    co_await EndOfFrame{};
    witness->StartRoutine(std::move(routine));
}

TEST_F(WorldTest, RoutinesGoOnAtTheEndOfEachFrameAndEndWithTheirComponent) {
    int early = 0, late = 0;
    Object& object = Object::Create("a");
    Witness& witness = object.Add<Witness>();
    witness.StartRoutine(Count(&early));
    EXPECT_EQ(early, 1) << "StartRoutine runs the routine up to its first wait";
    witness.onUpdate = Callback<>::Do([&] { witness.StartRoutine(Count(&late)); });
    world.RunFrame(0.1f);
    EXPECT_EQ(early, 2);
    EXPECT_EQ(late, 2) << "a routine from OnUpdate continues at the end of the same frame";
    // From 2, the older routine brings the count to 3 at the end of this frame, and the new one
    // adds its first step there, which makes 4. If the new one also continued in the same frame,
    // it would be 5.
    witness.StartRoutine(StartLater(&witness, Count(&late)));
    world.RunFrame(0.1f);
    EXPECT_EQ(late, 4) << "a routine that starts at the end of a frame continues in the next one";
    object.Destroy();
    world.RunFrame(0.1f);
    EXPECT_EQ(early, 3);
    EXPECT_EQ(late, 4);
}

TEST_F(WorldTest, ACopyPointsIntoItself) {
    Author("templates/Base.json", R"({
        "Witness": { "Text": "inherited", "Friend": "Arm/Hand" },
        "Arm": { "Hand": { "Witness": { "Text": "hand", "Others": ["..", "/"] } } } })");
    Author("templates/Built.json", R"({
        "use": "Base", "position": [1, 2, 3],
        "Arm.Hand.Text": "changed",
        "Second": { "use": "Base", "Arm": null, "Witness.Friend": "/" } })");
    const auto built = Assets::Load<Template>("Built");
    ASSERT_TRUE(built);
    for (const Fault& fault : assets.Problems()) ADD_FAILURE() << fault.Text();
    EXPECT_TRUE(Happened().empty()) << "no hooks are called for the template itself";
    Object& first = built->Instantiate();
    Object& second = built->Instantiate(nullptr, false);
    // Both copies share the same template, so each reference must lead to an object of its own
    // copy: ".." in Hand is that copy's Arm, and "/" is its root, also when it is written in a
    // nested part such as Second.
    for (Object* copy : {&first, &second}) {
        const Witness& root = *copy->Get<Witness>();
        const Witness& hand = *copy->Find("Arm/Hand")->Get<Witness>();
        EXPECT_EQ(root.Text, "inherited");
        EXPECT_EQ(root.Friend, &hand);
        EXPECT_EQ(hand.Text, "changed");
        EXPECT_EQ(hand.Others[0], copy->Find("Arm"));
        EXPECT_EQ(hand.Others[1], copy);
        EXPECT_EQ(copy->Find("Second")->Get<Witness>()->Friend, &root);
        EXPECT_EQ(copy->Find("Second/Arm"), nullptr);
        EXPECT_EQ(copy->Position(), vec3(1, 2, 3));
    }
    const Steps steps = Happened();
    // Both roots are called "Built", so two activations would show up as a count of 2.
    EXPECT_EQ(std::count(steps.begin(), steps.end(), "Built activate"), 1)
        << "the copy that was made inactive isn't activated";
}

TEST_F(WorldTest, FaultsInTemplatesNameTheirLine) {
    LogRecorder log;
    Author("templates/Bad.json", R"({
        "Witness": { "Txt": 1 },
        "Witness.Text": 5,
        "Nobody.Text": "x",
        "Child": { "use": "Missing" },
        "Other": { "Witness": { "Friend": "Child" } },
        "position": [1, 2]
    })");
    Assets::Load<Template>("Bad");
    std::vector<int> lines;
    for (const Fault& fault : assets.Problems()) lines.push_back(fault.line);
    // Sorted because the test asks for the lines only, not for the order in which the problems are
    // found.
    std::sort(lines.begin(), lines.end());
    EXPECT_EQ(lines, (std::vector{2, 3, 4, 5, 6, 7}));
}

TEST_F(WorldTest, ScenesReplaceEachOtherInTheOrderOfTheRequests) {
    Author("scenes/one.json", R"({ "First": { "Witness": {} } })");
    Author("scenes/two.json", R"({ "Second": { "Witness": {} } })");
    Object& kept = Object::Create("kept");
    kept.KeepAcrossScenes();
    Object::Create("old").Add<Witness>();
    world.LoadScene("one");
    world.LoadScene("two");
    Happened();
    // One frame for each of the two requests.
    for (int i = 0; i < 2; ++i) world.RunFrame(0.1f);
    ASSERT_EQ(world.SceneName(), "two");
    const Steps steps = Happened();
    const auto at = [&](const char* step) {
        return std::find(steps.begin(), steps.end(), step) - steps.begin();
    };
    EXPECT_LT(at("old destroy"), at("First create")) << "the old scene goes before the new one comes";
    EXPECT_LT(at("First create"), at("First destroy"));
    EXPECT_LT(at("First destroy"), at("Second create"));
    // What is left is "kept" and "Second"; both "old" and "First" are gone.
    EXPECT_EQ(world.Roots().size(), 2u);
    EXPECT_EQ(world.FindObject("kept"), &kept);
}

TEST_F(WorldTest, AParentOfScaleZeroDoesNotSpoilPositions) {
    Object& flat = Object::Create("flat");
    flat.SetLocalPosition({4, 0, 0});
    flat.SetLocalScale(vec3(0));
    Object& moved = Object::Create("moved");
    moved.SetPosition({1, 2, 3});
    // The true asks to keep the place in the world, which can't be converted under a scale of zero
    // because that would divide by zero. The local position becomes zero instead, so with the
    // scale back at 1 the object lies at the parent's 4, 0, 0.
    moved.SetParent(&flat, true);
    flat.SetLocalScale(vec3(1));
    EXPECT_EQ(moved.Position(), vec3(4, 0, 0));
    EXPECT_EQ(moved.LocalScale(), vec3(1));
}

TEST(Space, AnglesComeBack) {
    for (const vec3 angles : {vec3(10, 20, 30), vec3(350, 200, 5), vec3(0, 90, 0), vec3(90, 40, 0)}) {
        const quat turn = FromEuler(angles);
        // A quaternion and its negative are the same rotation, hence the absolute value. The
        // angles themselves aren't compared, since several triples can give one rotation, above
        // all at a pitch of 90 degrees.
        EXPECT_NEAR(std::abs(glm::dot(FromEuler(ToEuler(turn)), turn)), 1, 1e-5);
    }
    const vec3 ahead = LookRotation({1, 0, 1}) * vec3(0, 0, 1);
    EXPECT_NEAR(ahead.x, std::sqrt(0.5f), 1e-5);
}

}  // namespace
}  // namespace engine
