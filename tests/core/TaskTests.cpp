/*
 * Checks when queued routines, delayable tasks and timer callbacks run, and in what order. Work
 * appends letters to one string in the fixture, and a bar closes each frame, so a single expected
 * text shows both the order and the frame. Tasks in the delayable queue are driven by hand
 * instead, one ProcessTasks call at a time.
 */
#include <gtest/gtest.h>

#include "core/tasks/GlobalTaskQueue.h"
#include "core/tasks/Timer.h"
#include "support/TestWorld.h"

using engine::Callback;
using engine::TimeSpan;

namespace velmora {
namespace {

struct Tasks : testing::Test {
    Callback<> Note(char letter) {
        return Callback<>::Do([this, letter] { noted += letter; });
    }
    /// What was noted in each of the next frames.
    std::string NotedIn(int frames) {
        std::string all;
        for (int i = 0; i < frames; ++i) {
            test.RunFrames();
            // Empties the string while reading it, so letters don't show up again in the next
            // frame.
            all += std::exchange(noted, {}) + "|";
        }
        return all;
    }
    // Takes the text by value because the routine goes on after the call that created it has
    // returned; a reference could outlive its string.
    engine::Routine Work(std::string letters) {
        for (size_t i = 0; i < letters.size(); ++i) {
            if (i > 0) co_await engine::EndOfFrame{};
            noted += letters[i];
        }
    }

    TestWorld test;
    std::string noted;
};

TEST_F(Tasks, RoutinesNeverOverlap) {
    GlobalTaskQueue& queue = GlobalTaskQueue::Instance();
    queue.QueueRoutine(Work("abc"));
    queue.QueueRoutine(Work("d"));
    queue.QueueRoutine(Work("e"));
    // Both a and b belong to the first frame, as the wait between them is over when that frame
    // ends. The next routine starts a frame after the last letter of the one before.
    EXPECT_EQ(NotedIn(6), "ab|c|d|e|||") << "a frame ends between two routines";
}

TEST_F(Tasks, OneDelayableTaskGetsDoneAFrame) {
    util::DelayableTaskQueue queue;
    const auto task = [&](char letter, bool done) {
        return [this, letter, done] {
            noted += letter;
            return done;
        };
    };
    queue.AddDelayableTask(task('a', false));
    queue.AddDelayableTask([&] {
        noted += 'b';
        // Adds enough tasks to make the queue grow while one of its own tasks is still running.
        // They must not disturb the current pass.
        for (int i = 0; i < 100; ++i) queue.AddDelayableTask(task('x', false));
        return true;
    });
    queue.AddDelayableTask(task('c', true));
    // Tasks run in order until one returns true; the others stay queued. So a is tried again in
    // each pass, b ends the first and c the second, and in the third nothing reports success and
    // all the x tasks get their turn.
    queue.ProcessTasks();
    EXPECT_EQ(std::exchange(noted, {}), "ab");
    queue.ProcessTasks();
    EXPECT_EQ(std::exchange(noted, {}), "ac");
    queue.ProcessTasks();
    EXPECT_EQ(noted, "a" + std::string(100, 'x'));
}

TEST_F(Tasks, TheTimerLetsTimePassWhateverTheCalendarSays) {
    util::Timer& timer = util::Timer::Instance();
    const Callback<> every = Note('e');
    timer.OnEveryFrame(every);
    // Adding the same callback again has no effect: e appears once a frame, and a single removal
    // ends it.
    timer.OnEveryFrame(every);
    timer.OnNextFrame(Note('n'));
    timer.ScheduleCallback(TimeSpan::FromSeconds(0.25), Note('2'));
    timer.ScheduleCallback(TimeSpan::FromSeconds(0.125), Note('1'));
    timer.ScheduleCallback(TimeSpan::FromSeconds(0.25), Note('3'));
    // Moves the calendar after scheduling. Delays must follow elapsed time, or the callbacks would
    // come at once or not at all.
    test.platform.clock.SetUtc(engine::DateTime::FromDate(2020, 1, 1));
    // Callbacks that are due at the same moment keep the order in which they were scheduled, so 2
    // comes before 3.
    EXPECT_EQ(NotedIn(3), "ne1|e23|e|");
    timer.RemoveOnEveryFrameCallback(every);
    EXPECT_EQ(NotedIn(1), "|");
}

TEST_F(Tasks, ACallbackThatRepeatsItselfAtOnceWaitsForTheNextFrame) {
    util::Timer& timer = util::Timer::Instance();
    std::function<void()> again = [&] {
        noted += 'x';
        // With no delay the new callback is due at once. Running it in the same pass would
        // schedule the next one and never finish, so it has to wait a frame.
        timer.ScheduleCallback({}, Callback<>::Do([&] { again(); }));
    };
    again();
    // Drops the x of the direct call, so that the letters below come from the timer.
    noted.clear();
    test.platform.clock.SetUtc(engine::DateTime::FromDate(2030, 1, 1));
    EXPECT_EQ(NotedIn(2), "x|x|");
}

}  // namespace
}  // namespace velmora
