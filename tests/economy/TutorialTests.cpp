/*
 * Checks how the tutorial guides the player: it blocks buttons, highlights controls, waits for
 * taps and runs scripts one after another. Control and Scripts take the place of the screen and of
 * the real scripts, and record what the tutorial does to them. Events of the game can start a
 * script, but the next one has to wait until the running one reports its completion. Several tests
 * change the tutorial from inside its own callbacks, because real scripts do that too.
 */
#include "economy/Economy.h"
#include "engine/ui/Rectangle.h"

namespace velmora {
namespace {

using engine::Callback;

struct Control : engine::Living, ITutorialControl {
    // Registration comes last, when all members have their values. The tutorial may switch on a
    // highlight during this call, and a later initialization would wipe it out.
    Control(TutorialManager& tutorial, std::string id) : id(std::move(id)) { tutorial.RegisterUI(*this); }

    const std::string& TutorialId() const override { return id; }
    void SetHighlight(bool on, bool) override { isHighlighted = on; }
    void ActivateUI() override { isActive = true; }
    engine::Ref<engine::Rectangle> Place() const override { return nullptr; }

    std::string id;
    bool isHighlighted = false, isActive = false;
};

TEST_F(Economy, TheTutorialBlocksAllButSomeButtons) {
    EXPECT_TRUE(tutorial.IsButtonAllowed("buy"));
    tutorial.BlockButtons();
    tutorial.AllowBlockedButton("buy");
    EXPECT_TRUE(tutorial.IsButtonAllowed("buy"));
    EXPECT_FALSE(tutorial.IsButtonAllowed("back"));
    EXPECT_FALSE(tutorial.IsButtonAllowed(""));
    // Blocking again starts with an empty list, so the earlier permission for "buy" is gone.
    tutorial.BlockButtons();
    EXPECT_FALSE(tutorial.IsButtonAllowed("buy"));
    tutorial.UnblockButtons();
    EXPECT_TRUE(tutorial.IsButtonAllowed("back"));
}

TEST_F(Economy, HighlightsAlsoReachControlsThatComeLater) {
    Control early(tutorial, "buy"), other(tutorial, "back");
    tutorial.HighlightTutorialUI("buy", true, false);
    {
        // This control ends with its block and doesn't unregister itself. The activation that
        // follows must therefore pass over a destroyed control.
        Control late(tutorial, "buy");
        EXPECT_TRUE(early.isHighlighted && late.isHighlighted);
    }
    tutorial.ActivateUI("buy");
    EXPECT_TRUE(early.isActive);
    EXPECT_FALSE(other.isHighlighted || other.isActive);
    tutorial.Reset();
    EXPECT_FALSE(early.isHighlighted);
    tutorial.UnregisteUI(early);
    tutorial.HighlightTutorialUI("buy", true, false);
    EXPECT_FALSE(early.isHighlighted);
}

TEST_F(Economy, ATapCallsEachWaitingCallbackOnce) {
    std::string calls;
    const auto once = Callback<>::Do([&] { calls += 'a'; });
    const auto again = Callback<>::Do([&] {
        calls += 'b';
        // Registered during a tap, this callback waits for the next one. Otherwise the first tap
        // would already give "abc".
        tutorial.WaitForTutorialButton("buy", Callback<>::Do([&] { calls += 'c'; }));
    });
    tutorial.WaitForTutorialButton("buy", once);
    tutorial.WaitForTutorialButton("buy", once);
    tutorial.WaitForTutorialButton("buy", again);
    // The same callback was registered twice and one removal takes one of them, so a single "a"
    // remains.
    tutorial.RemoveWaiTForButonCallback("buy", once);
    tutorial.SimulateButtonClick("sell");
    EXPECT_EQ(calls, "");
    // The first tap calls a and b, the second the c that b has added, and the third finds nobody
    // waiting.
    for (const char* all : {"ab", "abc", "abc"}) {
        tutorial.SimulateButtonClick("buy");
        EXPECT_EQ(calls, all);
    }
}

/// Scripts that are over at once, or when the test says so.
struct Scripts : engine::Living, ITutorialGroups {
    Scripts() { ITutorialGroups::Current = this; }

    // Returning null tells the tutorial that no script is left, which ends the chain.
    engine::Ref<engine::Object> CreateNext() override {
        if (left == 0) return nullptr;
        --left;
        return &engine::Object::Create("Script");
    }
    void Activate(engine::Object&, Callback<> whenCompleted) override {
        ++started;
        // The callback is kept before it may be called, so a test can complete the script later at
        // a moment of its choice.
        completed = whenCompleted;
        // Completion from inside Activate is the hard case: the tutorial can be led to the next
        // script before this call has returned.
        if (endAtOnce) whenCompleted();
    }

    int left = 0, started = 0;
    bool endAtOnce = false;
    Callback<> completed;
};

TEST_F(Economy, ScriptsFollowEachOther) {
    Scripts scripts;
    scripts.left = 2;
    // Registering repeatedly happens with each new level and must not make one event start several
    // scripts.
    for (int level = 0; level < 3; ++level) tutorial.RegisterToGameEvents();
    tutorial.TriggerTutorial();
    wallet.NotifyCreditsIncreased(1);
    EXPECT_EQ(scripts.started, 1) << "the second script waits until the first one has completed";
    scripts.completed();
    EXPECT_EQ(scripts.started, 2);
    scripts.completed();
    EXPECT_FALSE(tutorial.TutorialActive());

    scripts.left = 1;
    progress.NotifySectorChanged();
    EXPECT_TRUE(tutorial.TutorialActive());
    tutorial.SetSignal("ready");
    // Reset ends the running script but keeps the signals, which are cleared one by one.
    tutorial.Reset();
    EXPECT_FALSE(tutorial.TutorialActive());
    EXPECT_TRUE(tutorial.CheckSignal("ready"));
    tutorial.ClearSignal("ready");
    EXPECT_FALSE(tutorial.CheckSignal("ready"));

    // A million scripts that end at once would exhaust the stack or the time if each one started
    // the next without a limit.
    scripts.left = 1'000'000;
    scripts.endAtOnce = true;
    tutorial.TriggerTutorial();
    EXPECT_LT(scripts.started, 1000) << "a script that never sets its key must not start again for ever";
}

}  // namespace
}  // namespace velmora
