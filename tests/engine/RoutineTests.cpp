/*
 * Checks coroutines that the tests drive by hand: a Run goes on to the next wait and returns
 * whether anything is left to do. The routines write their steps to a list that the test owns, so
 * the list must outlive them and shows how far a Run came.
 */
#include "engine/Routine.h"

#include <gtest/gtest.h>

#include <memory>
#include <string>
#include <vector>

namespace engine {
namespace {

using Steps = std::vector<std::string>;

Routine Inner(Steps* steps, std::string name, int waits) {
    steps->push_back(name + " begins");
    for (int i = 0; i < waits; ++i) co_await EndOfFrame{};
    steps->push_back(name + " ends");
}

Routine Outer(Steps* steps, std::shared_ptr<int> kept) {
    co_await Inner(steps, "short", 0);
    co_await Inner(steps, "long", 2);
    for (int i = 0; i < 100'000; ++i) co_await Inner(steps, "x", 0);
    steps->push_back("done " + std::to_string(*kept));
}

TEST(Routine, NestedOnesRunInlineUntilTheyWait) {
    Steps steps;
    Routine routine = Outer(&steps, std::make_shared<int>(7));
    EXPECT_TRUE(steps.empty()) << "nothing runs before the first step";
    EXPECT_TRUE(routine.Run());
    EXPECT_EQ(steps, (Steps{"short begins", "short ends", "long begins"}));
    EXPECT_TRUE(routine.Run());
    // The first Run stops at the first wait of "long" and the second at its other one, so this Run
    // ends "long" and passes all 100,000 short ones.
    EXPECT_FALSE(routine.Run()) << "a nested routine that never waits costs no frame, and no stack";
    EXPECT_EQ(steps.back(), "done 7");
    EXPECT_FALSE(routine.Run());
}

TEST(Routine, FreesWhatItHoldsWhenItIsCutShort) {
    const auto kept = std::make_shared<int>(1);
    Steps steps;
    {
        Routine routine = Outer(&steps, kept);
        routine.Run();
        // One count is the test's own, the other belongs to the parameter that the suspended
        // routine holds.
        EXPECT_EQ(kept.use_count(), 2);
    }
    EXPECT_EQ(kept.use_count(), 1);
}

Routine Ask(Answer<bool>* question, Steps* steps) {
    steps->push_back(co_await *question ? "yes" : "no");
    Answer<int, std::string> both;
    const Callback<int, std::string> reply = both;
    // Both replies come before the co_await: the first one counts, the second changes nothing, and
    // no further Run is needed.
    reply(3, "cats");
    reply(4, "dogs");
    const auto [count, what] = co_await both;
    steps->push_back(std::to_string(count) + what);
}

TEST(Routine, WaitsForTheFirstAnswer) {
    Steps steps;
    Answer<bool> question;
    const Callback<bool> reply = question;
    Routine routine = Ask(&question, &steps);
    EXPECT_TRUE(routine.Run());
    EXPECT_TRUE(routine.Run());
    EXPECT_TRUE(steps.empty());
    reply(true);
    reply(false);
    EXPECT_FALSE(routine.Run());
    EXPECT_EQ(steps, (Steps{"yes", "3cats"}));
}

}  // namespace
}  // namespace engine
