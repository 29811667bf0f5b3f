/*
 * Checks the ground that the engine stands on: events with their callbacks, dates, number
 * conversions, text and files. Listeners derive from Living, so an event can tell when one has
 * been destroyed and pass over it. The file tests work in the folder of a TestPlatform and provoke
 * real failures of the system, such as a link to itself or a limit on file size. Functions that
 * return a problem give nothing on success, so EXPECT_FALSE on them means that all went well.
 */
#include <gtest/gtest.h>
#include <sys/resource.h>
#include <unistd.h>

#include "engine/Callback.h"
#include "engine/Numbers.h"
#include "engine/SafeFiles.h"
#include "engine/Utf8.h"
#include "support/TestPlatform.h"

namespace engine {
namespace {

struct Listener : Living {
    std::vector<int> heard;
    Event<int>* event = nullptr;
    void Hear(int value) { heard.push_back(value); }
    // Removes itself while the event is calling it, so the list of listeners changes in the middle
    // of a call.
    void HearOnce(int value) {
        heard.push_back(value);
        *event -= Callback<int>::Of<&Listener::HearOnce>(this);
    }
};

TEST(Event, CallsInOrderOverASnapshotAndSkipsWhatIsGone) {
    Event<int> event;
    Listener first, last;
    auto second = std::make_unique<Listener>();
    first.event = &event;
    event += Callback<int>::Of<&Listener::HearOnce>(&first);
    event += Callback<int>::Of<&Listener::Hear>(second.get());
    event += Callback<int>::Do(&last, [&](int) {
        // The second listener has already heard this call. Its entry stays behind in the event,
        // which must pass over it next time.
        second.reset();
        event += Callback<int>::Of<&Listener::Hear>(&last);
    });
    event += Callback<int>::Of<&Listener::Hear>(&last);

    // The callback added during this call isn't part of the snapshot, so the last listener hears 1
    // just once. In the next call it is there, and the last listener hears 2 twice.
    event(1);
    EXPECT_EQ(first.heard, std::vector{1});
    EXPECT_EQ(last.heard, std::vector{1});
    event(2);
    EXPECT_EQ(first.heard, std::vector{1});
    EXPECT_EQ(last.heard, (std::vector{1, 2, 2}))
        << "the listener that the first call added is called by the second one";
}

TEST(Event, OneRemovalTakesOneOfTwoEqualListeners) {
    Event<int> event;
    Listener listener;
    event += Callback<int>::Of<&Listener::Hear>(&listener);
    event += Callback<int>::Of<&Listener::Hear>(&listener);
    // A callback built anew equals the registered one when object and method are the same, so
    // nobody has to keep the original for the removal.
    event -= Callback<int>::Of<&Listener::Hear>(&listener);
    event(5);
    EXPECT_EQ(listener.heard, std::vector{5});
}

TEST(Event, ALambdaEndsWithItsOwnerAndMayLeaveOutTheArguments) {
    Event<int> event;
    int sum = 0;
    auto owner = std::make_unique<Listener>();
    event.Add(owner.get(), [&] { ++sum; });
    event.Add(owner.get(), [&](int value) { sum += value; });
    // The first lambda ignores the value and adds 1, the second adds 10. After the owner's end the
    // next call adds nothing, so 11 remains.
    event(10);
    owner.reset();
    event(10);
    EXPECT_EQ(sum, 11);
}

TEST(Event, ClearRemovesDestroyedListenersToo) {
    Event<> event;
    int calls = 0;
    const auto count = Callback<>::Do([&] { ++calls; });
    auto gone = std::make_unique<Listener>();
    for (int i = 0; i < 2; ++i) event += Callback<>::Do(gone.get(), [&] { ++calls; });
    for (int i = 0; i < 2; ++i) event += count;
    gone.reset();
    event.Clear();
    event();
    EXPECT_EQ(calls, 0);

    // Clear removes this very lambda while it runs, and it still uses what it has captured. The
    // event must therefore keep a callback alive until its call has returned.
    event += Callback<>::Do([&] { event.Clear(), event += count; });
    event += count;
    event();
    EXPECT_EQ(calls, 0) << "Clear during a call skips the remaining listeners";
    // Only the callback added after Clear is left in the list, so the count goes to 1.
    event();
    EXPECT_EQ(calls, 1);
}

TEST(Event, MayEndDuringItsOwnCall) {
    auto event = std::make_unique<Event<>>();
    int calls = 0;
    *event += Callback<>::Do([&] { event.reset(); });
    *event += Callback<>::Do([&] { ++calls; });
    (*event)();
    // Unlike Clear, the end of the event doesn't cut the call short: the second listener is still
    // reached, from a snapshot that outlives the event.
    EXPECT_EQ(calls, 1);
}

TEST(Time, KnowsTheCalendar) {
    const DateTime leapDay = DateTime::FromDate(2024, 2, 29, 13, 5, 9);
    // Ticks are units of 100 nanoseconds counted from the first day of year 1: 737424 days of
    // 86400 seconds, times ten million.
    EXPECT_EQ(DateTime::FromDate(2020, 1, 1).ticks, 637134336000000000);
    EXPECT_EQ(leapDay.Year() * 10000 + leapDay.Month() * 100 + leapDay.Day(), 20240229);
    EXPECT_EQ(leapDay.Hour() * 10000 + leapDay.Minute() * 100 + leapDay.Second(), 130509);
    EXPECT_EQ(leapDay.DayOfWeek(), Weekday::Thursday);
    EXPECT_EQ(DateTime::DaysInMonth(2023, 2), 28);
    EXPECT_EQ(DateTime() - TimeSpan::FromDays(1), DateTime()) << "a subtraction stops at the earliest date";
    // An addition stops at the latest date in the same way, where plain arithmetic would overflow.
    EXPECT_EQ(leapDay + TimeSpan::Max(), DateTime::Max());
}

// In C++ a cast from a floating-point number that doesn't fit the integer is undefined, so each
// such case needs a fixed result.
TEST(Numbers, ConversionsSaturate) {
    EXPECT_EQ(ToInteger<int>(-2.9), -2);
    EXPECT_EQ(ToInteger<int>(1e300), INT32_MAX);
    // 9.3e18 lies just above the largest int64_t, about 9.22e18.
    EXPECT_EQ(ToInteger<int64_t>(9.3e18), INT64_MAX);
    EXPECT_EQ(ToInteger<uint64_t>(-5), 0u);
    EXPECT_EQ(ToInteger<int>(std::nan("")), 0);
}

TEST(Utf8, InvalidBytesHaveNoCharacterCount) {
    struct Case {
        std::string text;
        // Empty means that the text isn't valid UTF-8, which differs from 0 characters.
        std::optional<size_t> letters;
    };
    for (const Case& given : {Case{"", 0},
                              {"Ann", 3},
                              {"Ünal가🚀", 6},
                              {"\xc3", {}},
                              {"\xc3(", {}},
                              {"\x80", {}},
                              {"\xc0\xaf", {}},  // a slash, written longer than needed
                              {"\xe0\x80\xaf", {}},
                              {"\xed\xa0\x80", {}},       // half of a surrogate pair
                              {"\xf4\x90\x80\x80", {}}})  // beyond the last code point
        EXPECT_EQ(CountCharacters(given.text), given.letters) << given.text;
    EXPECT_EQ(FirstUtf16Units("a가🚀b", 3), "a가")
        << "the rocket takes two UTF-16 units, and only one is left";
    // One unit each for the first two characters and two for the rocket make exactly 4, so it fits
    // whole.
    EXPECT_EQ(FirstUtf16Units("a가🚀b", 4), "a가🚀");
}

TEST(Files, RefuseNamesThatLeaveTheFolder) {
    TestPlatform platform;
    const Bytes bytes{1, 2, 3};
    EXPECT_FALSE(TheFiles().Write("../outside", bytes));
    // This path starts inside the folder and leaves it only at the second step up, so a look at
    // its beginning isn't enough.
    EXPECT_FALSE(TheFiles().Write("a/../../outside", bytes));
    EXPECT_FALSE(TheFiles().Write("/tmp/outside", bytes));
    EXPECT_TRUE(TheFiles().Write("sub/inside", bytes));
    EXPECT_EQ(TheFiles().Read("sub/inside"), bytes);
    EXPECT_TRUE(TheFiles().WriteFromStart("sub/inside", Bytes{9}));
    EXPECT_EQ(TheFiles().Read("sub/inside"), (Bytes{9, 2, 3}))
        << "WriteFromStart keeps what follows the new bytes";
}

TEST(Files, OnlyWhatIsCertainlyMissingIsCalledMissing) {
    TestPlatform platform;
    const std::string endless = TheFiles().PathOf("endless");
    // The link points to itself, so following it fails without saying whether a file exists.
    ASSERT_EQ(symlink(endless.c_str(), endless.c_str()), 0);  // the system can't tell what is there
    EXPECT_TRUE(TheFiles().Exists("endless"));
    // No size at all means unknown, while 0 is the answer for a file that is certainly missing.
    EXPECT_EQ(SizeOf(TheFiles(), "endless"), std::nullopt);
    FolderFiles unknown(endless);
    EXPECT_FALSE(SetAside(unknown, "file")) << "SetAside fails when each new name seems to be taken";
    // A name of 300 characters is longer than common file systems allow, so no such file can
    // exist.
    for (const std::string& missing : {std::string("nothing"), std::string(300, 'x')}) {
        EXPECT_FALSE(TheFiles().Exists(missing));
        EXPECT_EQ(SizeOf(TheFiles(), missing), 0u);
    }
}

TEST(Files, NothingIsSetAsideOnADiskThatDoesntAnswer) {
    struct MuteDisk : FolderFiles {
        using FolderFiles::FolderFiles;
        // With each name reported as taken, SetAside has to give up after a while instead of
        // searching without end.
        bool Exists(const std::string&) const override { return true; }  // it can't rule that out
    };
    TestPlatform platform;
    MuteDisk disk(platform.folder);
    EXPECT_FALSE(SetAside(disk, "game"));
}

TEST(Files, SayWhatToDoWhenTheFolderCannotBeWritten) {
    // Nobody can create folders in /proc, not even root, so this fails on any Linux machine.
    FolderFiles files("/proc/nowhere");
    const auto problem = files.Prepare();
    ASSERT_TRUE(problem);
    EXPECT_NE(problem->find("/proc/nowhere"), std::string::npos);
    EXPECT_NE(problem->find("--data"), std::string::npos);
}

TEST(Files, AFolderThatTakesOnlySomeBytesIsFull) {
    TestPlatform platform;
    rlimit before{};
    getrlimit(RLIMIT_FSIZE, &before);
    // Only the soft limit is lowered. A process without special rights couldn't raise the hard one
    // again.
    const rlimit small{1000, before.rlim_max};
    setrlimit(RLIMIT_FSIZE, &small);
    const auto problem = platform.files.Prepare();
    // Going beyond the limit raises a signal that ends a process by default, so the write has to
    // survive it and return false.
    const bool isWritten = platform.files.Write("large", Bytes(2000));
    // The limit is lifted before the first assertion, since a failed ASSERT leaves the function
    // and later tests would inherit it.
    setrlimit(RLIMIT_FSIZE, &before);
    ASSERT_TRUE(problem);
    EXPECT_NE(problem->find("Free some disk space"), std::string::npos) << *problem;
    EXPECT_FALSE(isWritten) << "a write that doesn't fit fails without ending the program";
    // The remains of a failed write would use up the little space left and could be taken for a
    // complete file.
    for (const char* file : {".write-test", "large"})
        EXPECT_FALSE(platform.files.Exists(file)) << "a file that didn't fit is deleted again";
}

TEST(Files, AFolderIsClaimedByOneAtATime) {
    TestPlatform platform;
    const std::string folder = TheFiles().PathOf("claimed");
    auto first = std::make_unique<FolderFiles>(folder);
    FolderFiles second(folder);
    // Prepare comes first, because the folder must exist before it can be claimed.
    ASSERT_FALSE(first->Prepare());
    EXPECT_FALSE(first->Claim());
    const auto problem = second.Claim();
    ASSERT_TRUE(problem);
    EXPECT_NE(problem->find(folder), std::string::npos);
    // The claim ends with its object, so the second one can have the folder without any further
    // step.
    first.reset();
    EXPECT_FALSE(second.Claim());
}

}  // namespace
}  // namespace engine
