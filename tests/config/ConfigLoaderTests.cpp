/*
 * Loads config records through an index, both in one go and spread over frames, and looks up
 * registered functions by name. The fixture writes an index with two good entries, one that has no
 * file and one of another kind, so every loader test meets gaps. A clock that advances on each
 * reading makes the time limit of a frame testable without waiting. A last test follows two
 * records that refer to each other.
 */
#include <gtest/gtest.h>

#include "core/config/AsyncConfigLoader.h"
#include "core/config/InitializorFunctionsConfig.h"
#include "core/config/items/EnergyConfig.h"
#include "engine/Log.h"
#include "support/TestWorld.h"

namespace velmora {

// The two functions differ in their parameters, because GetFunctions picks by signature as well as
// by name. Both have to be registered before a config can find them.
struct TestLibrary {
    static void Start() {}
    static void Track(int) {}
};
REGISTER_INITIALIZER(TestLibrary, Start);
REGISTER_INITIALIZER(TestLibrary, Track);

namespace {

/// Moves on by `secondsEach` whenever it is read, so that each file seems to take that long.
struct SlowClock : engine::ManualClock {
    SlowClock() : ManualClock(engine::DateTime::FromDate(2026, 3, 2)) {}
    // Advances before it answers, so the difference between two readings is exactly secondsEach.
    // The method is const, which is why the time has to be mutable.
    double RealSeconds() const override { return now += secondsEach; }
    double secondsEach = 0;
    mutable double now = 0;
};

struct ConfigLoaderTest : testing::Test {
    ConfigLoaderTest() {
        test.Author("a.json", R"({ "type": "EnergyConfig", "Type": "EventEnergy" })");
        test.Author("c.json", R"({ "type": "EnergyConfig", "Type": "DailyEnergy" })");
        test.Author("d.json", R"({ "type": "ConfigAssetIndex", "files": [] })");
        test.Author("ConfigIndex/index_026.json",
                    R"({ "type": "ConfigAssetIndex", "files": ["a", "b", "c", "d"] })");
    }
    // Declared first, so it exists before the loader and is destroyed after it. The files are
    // authored only in the constructor's body, when the loader is already built, so the loader
    // can't read the index before LoadCo.
    TestWorld test;
    engine::LogRecorder log;
    AsyncConfigLoader<EnergyConfig> loader;
};

TEST_F(ConfigLoaderTest, KeepsTheOrderOfTheIndexAndTellsWhatIsMissing) {
    engine::RunToEnd(loader.LoadCo());
    // One slot per entry, including the two that failed. Users of Data must expect null, in return
    // for which positions match the index. LoadAll below skips the gaps and gives only two
    // records.
    ASSERT_EQ(loader.Data().size(), 4u);
    EXPECT_EQ(loader.Data()[0]->Type, EnergyTypes::EventEnergy);
    EXPECT_EQ(loader.Data()[1], nullptr);
    EXPECT_EQ(loader.Data()[2]->Type, EnergyTypes::DailyEnergy);
    EXPECT_EQ(loader.Data()[3], nullptr) << "a record of another kind";
    EXPECT_TRUE(log.Has("isn't there or holds something else"));
    EXPECT_EQ(ConfigIndexManager::LoadAll<EnergyConfig>().size(), 2u);

    ConfigAssetIndex index;
    for (const char* file : {"a", "b", "a"}) index.AddFileToIndex(file);
    EXPECT_EQ(index.GetFiles(), (std::vector<std::string>{"a", "b"}));

    EXPECT_TRUE(ConfigIndexManager::IsIndexedType("CommandGroup"));
    EXPECT_TRUE(ConfigIndexManager::GetIndexedFiles("ItemConfig").empty()) << "its index doesn't exist";
    EXPECT_TRUE(ConfigIndexManager::GetIndexedFiles("GlobalConfig").empty())
        << "records of this type have no index";
}

TEST_F(ConfigLoaderTest, GivesTheFrameBackAfter25Milliseconds) {
    SlowClock clock;
    engine::Platform::Current().clock = &clock;
    // Counts how often the routine pauses, since Run returns true as long as there is more to do.
    // The same loader is used for all three measurements, so LoadCo has to load everything anew
    // each time.
    const auto framesToLoad = [&](double secondsEach) {
        clock.secondsEach = secondsEach;
        engine::Routine routine = loader.LoadCo();
        int frames = 0;
        while (routine.Run()) ++frames;
        return frames;
    };
    // At 30 ms a single file exceeds the limit. At 10 ms the limit is passed after three files
    // with 30 ms, and the fourth finishes alone. At 5 ms all four take 20 ms and no pause is
    // needed.
    EXPECT_EQ(framesToLoad(0.03), 4) << "one file a frame, and the last one ends its frame, too";
    EXPECT_EQ(framesToLoad(0.01), 1) << "the first frame ends after three of the four files";
    EXPECT_EQ(framesToLoad(0.005), 0);
}

TEST_F(ConfigLoaderTest, FindsStaticFunctionsByTheirNames) {
    // The unknown class must be skipped without spoiling the others. Of the two that exist, each
    // call returns only the one whose signature fits.
    test.Author("Libraries.json", R"({ "type": "InitializorFunctionsConfig", "functions": [
        { "className": "TestLibrary", "functionName": "Track" },
        { "className": "Missing", "functionName": "Start" },
        { "className": "TestLibrary", "functionName": "Start" }
    ] })");
    const auto config = engine::Assets::Load<InitializorFunctionsConfig>("Libraries");
    ASSERT_TRUE(config);
    EXPECT_EQ(config->GetFunctions<void()>(), std::vector{&TestLibrary::Start});
    EXPECT_EQ(config->GetFunctions<void(int)>(), std::vector{&TestLibrary::Track});
}

TEST(RecordTest, RecordsCanReferToEachOther) {
    struct Neighbour : engine::Record {
        void Fields(engine::FieldList& f) { f(FIELDS(Next)); }
        std::shared_ptr<Neighbour> Next;
    };
    // Static, so the class is registered once per process, and before the test world loads a
    // record of that type.
    static const engine::Registration registered(engine::RecordClass<Neighbour>(), "Neighbour");
    TestWorld test;
    test.Author("a.json", R"({ "type": "Neighbour", "Next": "b" })");
    test.Author("b.json", R"({ "type": "Neighbour", "Next": "a" })");
    const auto a = engine::Assets::Load<Neighbour>("a");
    ASSERT_TRUE(a && a->Next);
    // Must be the same object and not a second copy. While a is being loaded it needs b, which
    // asks for a again; the unfinished a has to be found then, or loading would never end.
    EXPECT_EQ(a->Next->Next, a);
    EXPECT_EQ(a->Next->Path(), "b");
    EXPECT_TRUE(test.assets.Problems().empty());
}

}  // namespace
}  // namespace velmora
