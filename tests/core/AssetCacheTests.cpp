/*
 * Checks that the asset cache loads requested templates over the following frames, or at once on
 * demand, and calls back when they are there. The fixture authors two small templates and weak
 * references to them, and each callback adds its letter to one string, so that string shows which
 * callbacks ran and in which order. Requests made with Ensure need RunFrames to move on, while
 * EnsureSync loads without a frame. The remaining tests cover how references are read from
 * authored paths, kept in records and normalized.
 */
#include "core/assets/AssetCache.h"

#include <gtest/gtest.h>

#include "engine/Log.h"
#include "support/TestWorld.h"

using engine::Callback;
using engine::Template;

namespace velmora {
namespace {

struct AssetCacheTest : testing::Test {
    AssetCacheTest() {
        test.Author("templates/a.json", R"({ "Prefetchable": { "Id": "first" } })");
        // "b" is built on "a" and replaces only the id inside its Prefetchable part, which is why
        // b answers "second" further down.
        test.Author("templates/b.json", R"({ "use": "a", "Prefetchable.Id": "second" })");
        a = WeakPrefetchableReference("a");
        b = WeakPrefetchableReference("b");
    }
    Callback<> Note(char letter) {
        return Callback<>::Do([this, letter] { noted += letter; });
    }

    // Members are built in this order, so the test world exists before the cache is first asked
    // for.
    TestWorld test;
    AssetCache& cache = AssetCache::Instance();
    WeakPrefetchableReference a, b;
    std::string noted;
};

TEST_F(AssetCacheTest, CallsBackWhenEverythingIsThere) {
    cache.Ensure({}, Note('0'));
    EXPECT_EQ(noted, "0") << "without assets to load, the callback comes at once";
    // "a" is listed twice, yet '1' is noted once: a callback belongs to the request and not to its
    // entries.
    cache.Ensure(std::vector<AnyWeakReference>{a, b, a}, Note('1'));
    cache.Ensure(b, Note('2'));
    cache.Ensure(a, Note('3'));
    EXPECT_EQ(noted, "0");
    EXPECT_EQ(cache.GetObject(a), nullptr) << "asking doesn't load";
    // When "a" arrives, '3' has all it needs. When "b" arrives, '2' and '1' are both complete and
    // run in reverse order of asking, which gives "321" behind the "0".
    test.RunFrames(4);
    EXPECT_EQ(noted, "0321") << "a first, then b: the later request before the earlier one";
    EXPECT_EQ(cache.GetObject(a), engine::Assets::Load<Template>("a"));
    cache.Ensure(a, Note('4'));
    EXPECT_EQ(noted, "03214");
}

TEST_F(AssetCacheTest, LoadsAtOnceWhatIsNeededNow) {
    cache.Ensure(a, Note('1'));
    EXPECT_TRUE(cache.isGuidQueued(a.GetGUID()));
    EXPECT_FALSE(cache.isGuidCached(a.GetGUID()));
    cache.EnsureSync(a);
    EXPECT_TRUE(cache.isGuidCached(a.GetGUID()));
    EXPECT_TRUE(cache.GetObject(a));
    EXPECT_EQ(cache.GetObject(a), a.Get());
    // EnsureSync puts the asset into the cache but leaves the earlier request queued. Its callback
    // waits for the next frame, so it doesn't run inside the EnsureSync call.
    EXPECT_EQ(noted, "");
    test.RunFrames();
    EXPECT_EQ(noted, "1");
    EXPECT_FALSE(cache.isGuidQueued(a.GetGUID()));
    // The cache lets go of the asset here, and GetObject gives null until someone asks for it
    // again.
    cache.UnloadUnused();
    EXPECT_EQ(cache.GetObject(a), nullptr);
    cache.EnsureSync(a);
    EXPECT_TRUE(cache.GetObject(a));
}

TEST_F(AssetCacheTest, AMissingAssetIsAskedForOnce) {
    engine::LogRecorder log;
    const WeakPrefetchableReference missing("0123", "nowhere", "");
    cache.Ensure(missing, Note('1'));
    // The callback comes although loading failed, so whoever waits for it goes on and has to check
    // GetObject for null.
    test.RunFrames(3);
    EXPECT_EQ(noted, "1");
    EXPECT_EQ(cache.GetObject(missing), nullptr);
    // The failure is remembered: the second request calls back at once and logs no further error.
    cache.Ensure(missing, Note('2'));
    EXPECT_EQ(noted, "12");
    cache.EnsureSync(WeakPrefetchableReference());
    EXPECT_EQ(log.Count(engine::LogLevel::Error), 1) << "an unassigned reference is no mistake";
}

TEST_F(AssetCacheTest, ReferencesAreAuthoredAsPathsAndKeptInRecords) {
    engine::Faults faults;
    engine::FieldReader reader("x.json", faults);
    WeakPrefetchableReference read;
    engine::FieldTraits<WeakPrefetchableReference>::Read(read, "b", reader);
    EXPECT_EQ(read.GetGUID(), b.GetGUID());
    EXPECT_EQ(read.PrefetchableId(), "second");
    // A path without a file adds a fault to the reader's list, where the good path before it added
    // none.
    engine::FieldTraits<WeakPrefetchableReference>::Read(read, "nowhere", reader);
    EXPECT_EQ(faults.size(), 1u);

    SerializableData data(1);
    a.SerializeTo(data);
    const auto back = WeakPrefetchableReference::From(data);
    EXPECT_EQ(back.GetGUID(), a.GetGUID());
    EXPECT_EQ(back.Path(), "a");
    EXPECT_EQ(back.PrefetchableId(), "first");
}

TEST(WeakReference, FindsFilesBelowTheirResourcesFolder) {
    // What is cut off is the part up to the first "Resources/" and the last extension:
    // "Old/Resources/A.b.png" keeps its inner folder and the ".b". A path outside such a folder
    // stays whole, extension included.
    const std::pair<const char*, const char*> cases[] = {
        {"Assets/Resources/Ships/Falcon.prefab", "Ships/Falcon"},
        {"Assets/Resources/Old/Resources/A.b.png", "Old/Resources/A.b"},
        {"Assets/Resources/Ships/Falcon", "Ships/Falcon"},
        {"Assets/Ships/Falcon.prefab", "Assets/Ships/Falcon.prefab"},
        {"", ""}};
    for (const auto& [file, path] : cases) EXPECT_EQ(AnyWeakReference::NormalizePath(file), path);
}

}  // namespace
}  // namespace velmora
