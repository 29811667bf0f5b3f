/*
 * Drives a layer of screens through pushes, pops, overlays and queues and compares what happens,
 * in order, with exact strings. The templates carry a TestScreen that writes its calls into the
 * shared string noted; its fades end at once, or wait in fadeEnded until a test releases them with
 * EndFade. This shared state outlives a test, so the fixture resets it before the next one. The
 * last tests go through OpenScreen, where a callback in the config carries the answer and a screen
 * that closes without one answers no.
 */
#include "ui/ScreenController.h"

#include <gtest/gtest.h>

#include <functional>

#include "core/pools/Prefetchable.h"
#include "engine/Log.h"
#include "support/TestWorld.h"
#include "ui/OpenScreen.h"

using engine::Assets;
using engine::Callback;
using engine::Object;
using engine::Template;

namespace velmora {
namespace {

// Screens are created by the layer from templates, so a test has no object to hand a recorder to.
// That is why the notes and the switch for the fades are global.
std::string noted;
bool waitsForFades = false;
Callback<> fadeEnded;

// Counts how often a screen was set up with this config, which shows that a screen built again
// gets the same config as before.
struct TestConfig : ScreenConfig {
    int opened = 0;
};

/// Notes what happens to it, and remembers a number while it is covered.
struct TestScreen : IScreen, IPoolingAware {
    void Fields(engine::FieldList&) {}
    // The note ends with a space, and so do the expected strings.
    void Note(const std::string& what) { noted += Owner().Name() + "." + what + " "; }
    // Only one callback can be held. This fits the layer, which finishes one fade before it begins
    // the next.
    void Fade(const char* what, const Callback<>& callback) {
        Note(what);
        if (waitsForFades)
            fadeEnded = callback;
        else
            callback();
    }

    // A pooled screen starts from 0 when it is used again, so any other number must have come
    // through Deserialize.
    void Reset() override { number = 0; }
    void onObjectReleased(Object&) override { Note("released"); }
    void Init(const ScreenConfigPtr& config) override {
        // The cast gives null for a missing config or one of another type, so screens can also be
        // pushed without one.
        if (const auto own = std::dynamic_pointer_cast<TestConfig>(config)) ++own->opened;
        Note("init");
    }
    // The number is part of the note, which proves that the record was read back before the screen
    // is shown again.
    void Show(bool firstTime) override { Note(firstTime ? "show" : "again" + std::to_string(number)); }
    void OnHide(bool lastTime) override { Note(lastTime ? "close" : "cover"); }
    void FadeIn(Callback<> callback) override { Fade("in", callback); }
    void FadeOut(Callback<> callback) override { Fade("out", callback); }
    SerializableData Serialize() override {
        SerializableData data(1);
        data.PushInt(number);
        return data;
    }
    void Deserialize(SerializableData data) override { number = data.ReadInt(); }

    int number = 0;
};
REGISTER_COMPONENT(TestScreen);

// The names tell the kinds of templates apart: a, b, x and y are screens with an id, c and d are
// screens without one, and picture has an id but no screen.
struct Screens : testing::Test {
    Screens() : layer(MakeLayer(ScreenType::Menu)) {
        for (const std::string name : {"a", "b", "x", "y"})
            test.Author("templates/" + name + ".json",
                        R"({ "Prefetchable": { "Id": ")" + name + R"(" }, "TestScreen": {} })");
        for (const std::string name : {"c", "d"})
            test.Author("templates/" + name + ".json", R"({ "TestScreen": {} })");
        test.Author("templates/picture.json", R"({ "Prefetchable": { "Id": "picture" } })");
        noted.clear();
        waitsForFades = false;
        fadeEnded = {};
    }
    // Builds a sample that lives only in this function and returns the controller of its copy. The
    // copy belongs to the world and ends with it or with Destroy.
    static ScreenController& MakeLayer(ScreenType type) {
        // Its type is authored, so it is known when the layer is created.
        Object sample("Layer");
        sample.Add<ScreenController>().Type = type;
        return *sample.Instantiate().Get<ScreenController>();
    }
    static std::shared_ptr<Template> Screen(const char* name) { return Assets::Load<Template>(name); }
    // Hands out the notes and empties them in one step, so the next expectation sees only what is
    // new.
    static std::string Noted() { return std::exchange(noted, {}); }
    // The callback is taken out before it is called, because it may start the next fade, which
    // stores its own callback in the same place. Clearing it afterwards would lose that one.
    static void EndFade() { std::exchange(fadeEnded, {})(); }

    // The world is declared first, so it exists when the layer is made in the constructor's
    // initializer.
    TestWorld test;
    ScreenController& layer;
};

TEST_F(Screens, ACoveredScreenIsReleasedAndBuiltAgainFromItsRecord) {
    const auto config = std::make_shared<TestConfig>();
    layer.PushScreen(Screen("a"), config);
    EXPECT_EQ(Noted(), "a.init a.show a.in ");
    auto* first = static_cast<TestScreen*>(layer.CurrentScreen());
    EXPECT_EQ(first->ScreenController(), &layer);
    // This number has to survive the release of the screen: it goes into the record when b covers
    // it and comes back as again7.
    first->number = 7;

    layer.PushScreen(Screen("b"));
    EXPECT_EQ(Noted(), "a.out a.cover a.released b.init b.show b.in ");
    // The screen went back to its pool and wasn't destroyed, so its object can still be asked.
    EXPECT_FALSE(first->Owner().IsActive());
    EXPECT_EQ(layer.ScreenCount(), 2);
    EXPECT_EQ(layer.GetCurrentScreenId(), "b");
    EXPECT_TRUE(layer.BackPossible());

    // Everything has happened when the call returns: openers read the count right after it.
    layer.PopScreen(Callback<>::Do([&] { noted += "popped"; }));
    EXPECT_EQ(Noted(), "b.out b.close b.released a.init a.again7 a.in popped");
    EXPECT_EQ(config->opened, 2);
    EXPECT_FALSE(layer.BackPossible());
    // The back button closes even the last screen, although BackPossible has just said that there
    // is nothing to go back to.
    layer.DoBackButton();
    EXPECT_EQ(layer.ScreenCount(), 0);
    EXPECT_EQ(layer.CurrentScreen(), nullptr);
    EXPECT_EQ(Noted(), "a.out a.close a.released ");
}

// Four commands are given while the first fade is still running, and the callback of the pop adds
// a fifth. Each EndFade finishes one fade and lets the layer go on to the next, so the notes show
// that no command overtakes another.
TEST_F(Screens, CommandsWaitForTheFadesOfTheOnesBefore) {
    waitsForFades = true;
    layer.PushScreen(Screen("a"));
    layer.PushScreen(Screen("b"));
    layer.PopScreen(Callback<>::Do([&] {
        noted += "popped ";
        layer.PushScreen(Screen("y"));
    }));
    layer.PushScreen(Screen("x"));
    EXPECT_EQ(Noted(), "a.init a.show a.in ");
    EndFade();
    EXPECT_EQ(Noted(), "a.out ");
    EndFade();
    EXPECT_EQ(Noted(), "a.cover a.released b.init b.show b.in ");
    EndFade();
    EndFade();
    EXPECT_EQ(Noted(), "b.out b.close b.released a.init a.again0 a.in ");
    EndFade();
    EXPECT_EQ(Noted(), "popped a.out ") << "the next command starts after the callback of PopScreen";
    // Three more fades remain: a goes and x comes, x has come and leaves at once, x is gone and y
    // comes. So y, pushed in the callback, waits behind x, which was pushed earlier.
    EndFade();
    EndFade();
    EndFade();
    EXPECT_EQ(layer.GetCurrentScreenId(), "y");
}

TEST_F(Screens, AScreenClosesAllOverlaysBeforeItComes) {
    layer.PushScreen(Screen("a"));
    layer.PushOverlay(Screen("x"));
    layer.PushOverlay(Screen("y"));
    EXPECT_EQ(layer.OverlayCount(), 2);
    EXPECT_EQ(layer.GetCurrentScreenId(), "a");
    Noted();
    // The comparison is with the current screen and not with the overlays above it, which stay
    // open as well.
    layer.PushScreen(Screen("a"));
    EXPECT_EQ(Noted(), "") << "pushing the current screen again does nothing";
    layer.PushScreen(Screen("b"));
    // Overlays are closed one by one from the top. When y goes, x is built again and fades in
    // before it is closed too, and only then is a covered.
    EXPECT_EQ(Noted(),
              "y.out y.close y.released x.init x.again0 x.in x.out x.close x.released "
              "a.out a.cover a.released b.init b.show b.in ");
    EXPECT_EQ(layer.CurrentOverlay(), nullptr);
}

TEST_F(Screens, OverlaysStayAboveScreensThatComeBack) {
    layer.PushScreen(Screen("a"));
    layer.PushScreen(Screen("b"));
    layer.PushOverlay(Screen("x"));
    layer.PopScreen();
    // The screen a is built again after the overlay was made, so it has to be sorted below it, or
    // it would hide it.
    EXPECT_LT(layer.CurrentScreen()->Owner().SiblingIndex(), layer.CurrentOverlay()->Owner().SiblingIndex());
    Noted();
    layer.ClearScreens();
    // Clearing skips the note for closing: the screen fades out and is released. Overlays aren't
    // touched.
    EXPECT_EQ(Noted(), "a.out a.released ");
    EXPECT_EQ(layer.ScreenCount(), 0);
    EXPECT_EQ(layer.OverlayCount(), 1);
}

TEST_F(Screens, EachShownOrHiddenScreenIsReported) {
    std::string told;
    const auto tellOf = [&](const char* what) {
        // The word is copied into the callback, since the parameter of tellOf is gone when the
        // event comes, while told is taken by reference to collect the events.
        return Callback<const std::string&>::Do(&layer,
                                                [&told, what](const std::string& id) { told += what + id; });
    };
    ScreenController::ScreenShown += tellOf("+");
    ScreenController::ScreenHidden += tellOf("-");
    // The reports follow the order of events. Pushing b first hides the overlay x, then a, and
    // then shows b, which gives -x-a+b.
    const std::pair<std::function<void()>, std::string> commands[] = {
        {[&] { layer.PushScreen(Screen("a")); }, "+a"},
        {[&] { layer.PushScreen(Screen("a")); }, ""},
        {[&] { layer.PushOverlay(Screen("x")); }, "+x"},
        {[&] { layer.PushOverlay(Screen("y")); }, "-x+y"},
        {[&] { layer.PopOverlay(); }, "-y+x"},
        {[&] { layer.PushScreen(Screen("b")); }, "-x-a+b"},
        {[&] { layer.PopScreen(); }, "-b+a"},
        {[&] { layer.ClearScreens(); }, "-a"},
    };
    for (const auto& [command, expected] : commands) {
        command();
        EXPECT_EQ(std::exchange(told, {}), expected);
    }
}

TEST_F(Screens, QueuedScreensWaitUntilNothingElseIsOpen) {
    // Nothing is open, so x comes at once and y waits. The screen a is pushed over x without
    // regard to the queue, and y gets its turn when both a and x are gone.
    layer.QueueScreen(Screen("x"));
    layer.QueueScreen(Screen("y"));
    layer.PushScreen(Screen("a"));
    EXPECT_EQ(layer.GetCurrentScreenId(), "a");
    layer.PopScreen();
    layer.PopScreen();
    EXPECT_EQ(layer.GetCurrentScreenId(), "y");
    layer.PopScreen();
    int changes = 0;
    layer.ScreenChanged += Callback<>::Do([&] { ++changes; });
    // The event counts 1 and the callback 10, so 11 means that each came exactly once, though the
    // layer was already empty.
    layer.PopScreen(Callback<>::Do([&] { changes += 10; }));
    EXPECT_EQ(changes, 11) << "PopScreen calls back even if no screen is open";
}

TEST_F(Screens, WrongTemplatesNeverStopTheLayer) {
    engine::LogRecorder log;
    // A reference to nothing, a template without a screen and the layer's own ScreenTemplate must
    // leave the count at 0 and the layer ready for the next command.
    layer.PushScreen(WeakPrefetchableReference("guid", "missing", ""));
    layer.PushScreen(Screen("picture"));
    layer.PushOverlay(ScreenController::ScreenTemplate());
    EXPECT_EQ(layer.ScreenCount(), 0);
    layer.PushScreen(Screen("c"));
    EXPECT_TRUE(log.Has("Screen without prefetchable c"));
    // The reference turns empty when its object is destroyed. A screen without an id has no pool
    // to return to, so it is gone after the next frames.
    const engine::Ref<Object> c = &layer.CurrentScreen()->Owner();
    layer.PushScreen(Screen("d"));
    EXPECT_EQ(layer.CurrentScreen()->Owner().Name(), "d") << "screens without an id are not the same screen";
    test.RunFrames();
    EXPECT_FALSE(c);
    layer.PushScreen(WeakPrefetchableReference("a"));
    EXPECT_EQ(layer.GetCurrentScreenId(), "a");
}

TEST_F(Screens, TouchesAndTheBackKeyWaitWhileScreensChange) {
    // The blocker lies over the screens and takes the touches while something changes. It is
    // switched off as long as the layer is at rest.
    layer.ClickBlocker = &Object::Create("Blocker");
    test.RunFrames();
    EXPECT_FALSE(layer.ClickBlocker->IsActive());
    int back = 0;
    const auto handler = Callback<>::Do([&] { ++back; });
    BackKey::RegisterCallback(handler);

    layer.PushScreen(Screen("a"));
    layer.PushOverlay(Screen("x"));
    waitsForFades = true;
    // This push needs three fades: x leaves, a leaves, b comes. The blocker must stay on between
    // them, not just during each one.
    layer.PushScreen(Screen("b"));
    for (const char* fade : {"the overlay goes", "the screen goes", "the new one comes"}) {
        EXPECT_TRUE(layer.ClickBlocker->IsActive()) << fade;
        // The key counts as used during a change, although its handler isn't called. Otherwise it
        // would fall through to whatever handles an unused key.
        EXPECT_TRUE(BackKey::Press());
        EXPECT_EQ(back, 0) << fade;
        EndFade();
    }
    EXPECT_FALSE(layer.ClickBlocker->IsActive());
    EXPECT_TRUE(BackKey::Press());
    EXPECT_EQ(back, 1);
    BackKey::UnregisterCallback(handler);
    EXPECT_FALSE(BackKey::Press());
}

TEST_F(Screens, EachLayerIsThereOnce) {
    EXPECT_EQ(ScreenController::MenuInstance(), &layer);
    EXPECT_EQ(ScreenController::TutorialInstance(), nullptr);
    // A second layer of a type is removed within the next frames, and the first one stays the
    // instance. A new layer can take its place only after that one is destroyed.
    const engine::Ref<ScreenController> second = &MakeLayer(ScreenType::Menu);
    MakeLayer(ScreenType::Orvex_Layer);
    test.RunFrames();
    EXPECT_FALSE(second);
    EXPECT_EQ(ScreenController::MenuInstance(), &layer);
    EXPECT_EQ(ScreenController::GetByType(ScreenType::Orvex_Layer), nullptr);
    layer.Owner().Destroy();
    test.RunFrames();
    EXPECT_EQ(ScreenController::MenuInstance(), nullptr);
}

// The fades are held here, so b is queued while a is still coming. An unfinished opening must
// count as open, or both would be shown.
TEST_F(Screens, QueuedOnesComeOneAfterTheOther) {
    waitsForFades = true;
    layer.QueueScreen(Screen("a"));
    layer.QueueScreen(Screen("b"));
    // Ends the fade of a. The two calls below end its closing and then the coming of b.
    EndFade();
    EXPECT_EQ(layer.GetCurrentScreenId(), "a");
    EXPECT_EQ(layer.ScreenCount(), 1);
    layer.PopScreen();
    EndFade();
    EndFade();
    EXPECT_EQ(layer.GetCurrentScreenId(), "b");
}

struct AskConfig : ScreenConfig {
    Callback<bool> Answered;
};
// Answers through the config's callback alone. That an answer also closes the screen is the work
// of OpenScreen.
struct AskScreen : ScreenOf<AskConfig> {
    void Answer(bool yes) { config->Answered(yes); }
};
REGISTER_COMPONENT(AskScreen);

/// Two fingers: one closes a menu, the other has opened the next in the same frame.
TEST_F(Screens, AnAnswerClosesTheScreenThatGaveIt) {
    const auto first = std::make_shared<TestConfig>(), second = std::make_shared<TestConfig>();
    layer.PushScreen(Screen("a"), first);
    layer.PushScreen(Screen("b"), second);
    int closed = 0;
    const auto count = Callback<>::Do([&] { ++closed; });
    // The config identifies the screen, so a is removed from below b without disturbing it.
    layer.Close(first, false, count);
    EXPECT_EQ(layer.GetCurrentScreenId(), "b");
    EXPECT_EQ(layer.ScreenCount(), 1);
    layer.Close(first, false, count);
    EXPECT_EQ(layer.ScreenCount(), 1) << "closing a screen that has closed already does nothing";
    layer.Close(second, false, count);
    EXPECT_EQ(layer.ScreenCount(), 0);
    layer.PushScreen(Screen("c"));
    // The screen c was pushed without a config, so a plain comparison of null with null would
    // match and close it.
    layer.Close(nullptr, false, count);
    EXPECT_EQ(layer.ScreenCount(), 1) << "Close without a config doesn't close a screen without a config";
    // All four calls reported back, including the two that closed nothing, so a caller can rely on
    // its callback.
    EXPECT_EQ(closed, 4);
}

TEST_F(Screens, AnOpenedOneStopsTheGameUntilItAnswers) {
    test.Author("templates/ask.json", R"({ "Prefetchable": { "Id": "ask" }, "AskScreen": {} })");
    // Tells the time manager to stop the game as long as a menu is open. It is read while frames
    // run, which is why the test lets four of them pass before it looks at the time factor.
    struct Menus : engine::Living, PausingMenus {
        bool KeepGameStopped() const override { return ScreenController::MenuInstance()->ScreenCount() > 0; }
    } menus;
    TimeManager& time = TimeManager::Instance();
    time.SetPausingMenus(&menus);
    std::string answers;
    const auto open = [&](const char* path, ScreenPlace place = {}) {
        const auto config = std::make_shared<AskConfig>();
        config->Answered = Callback<bool>::Do([&](bool yes) { answers += yes ? 'y' : 'n'; });
        OpenScreen(ScreenReference<AskConfig>(path), config, &AskConfig::Answered, place);
    };

    open("ask");
    test.RunFrames(4);
    EXPECT_EQ(time.TimeFactor(), 0);
    static_cast<AskScreen*>(layer.CurrentScreen())->Answer(true);
    EXPECT_EQ(layer.ScreenCount(), 0);
    EXPECT_EQ(answers, "y");
    test.RunFrames(4);
    EXPECT_EQ(time.TimeFactor(), 1);

    // A question that can't be shown is answered with no, so that its caller doesn't wait for ever.
    engine::LogRecorder log;
    open("picture");
    // No tutorial layer was made in this test, so there is no place for the question, and it is
    // answered with no at once.
    open("ask", {.Layer = ScreenType::Tutorial});
    EXPECT_EQ(answers, "ynn");
    EXPECT_EQ(layer.ScreenCount(), 0);
}

TEST_F(Screens, AScreenThatCannotOpenNowWaitsOrAnswersNo) {
    test.Author("templates/ask.json", R"({ "Prefetchable": { "Id": "ask" }, "AskScreen": {} })");
    ScreenController& rewards = MakeLayer(ScreenType::UI_FX_Overlay);
    std::string answers;
    const auto open = [&](char name, ScreenPlace place) {
        const auto config = std::make_shared<AskConfig>();
        // Two characters are added for each answer, the name of the question and its sign, so the
        // string shows both who was answered and in which order.
        config->Answered = Callback<bool>::Do([&answers, name](bool yes) {
            answers += {name, yes ? '+' : '-'};
        });
        OpenScreen(ScreenReference<AskConfig>("ask"), config, &AskConfig::Answered, place);
    };
    const auto answer = [](IScreen* screen) { static_cast<AskScreen*>(screen)->Answer(true); };

    // Reward screens are shown one after the other, also when another screen opens above the first.
    constexpr ScreenPlace above{.Layer = ScreenType::UI_FX_Overlay, .PausesGame = false};
    open('a', above), open('b', above);
    // The question b is already waiting for a to close. Opening and closing x above a must neither
    // lose b nor let it come early.
    rewards.PushScreen(Screen("x"));
    EXPECT_EQ(rewards.GetCurrentScreenId(), "x");
    rewards.PopScreen();
    EXPECT_EQ(rewards.ScreenCount(), 1);
    answer(rewards.CurrentScreen());
    EXPECT_EQ(rewards.ScreenCount(), 1);
    answer(rewards.CurrentScreen());
    EXPECT_EQ(answers, "a+b+");

    // A menu that is open already isn't opened again later: the second caller gets a no at once.
    answers.clear();
    // Both calls name the same screen on the same layer. The second can't be opened beside the
    // first, so b is refused while a stays open.
    open('a', {}), open('b', {});
    EXPECT_EQ(answers, "b-");
    // Above the menu the same rule holds among the questions there: c opens over a, and d is
    // refused.
    open('c', kAboveMenu), open('d', kAboveMenu);
    EXPECT_EQ(answers, "b-d-");
    layer.PushScreen(Screen("x"));
    EXPECT_EQ(answers, "b-d-c-") << "a new screen closes question c, which answers no";
    layer.ClearScreens();
    EXPECT_EQ(answers, "b-d-c-a-") << "ClearScreens also answers the covered question a with no";
    // Nothing may be left waiting in any layer, as a late question would appear long after its
    // caller got an answer.
    EXPECT_EQ(layer.ScreenCount() + layer.OverlayCount() + rewards.ScreenCount(), 0);
}

}  // namespace
}  // namespace velmora
