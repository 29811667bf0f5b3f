/*
 * Follows pooled objects through being taken, released, reused and destroyed, both through the
 * shared manager and on a single pool. Witness components append letters to one global string, so
 * a test can compare the order of calls and the state of the object during them. The fixture
 * writes the templates, and its helpers wrap the manager. Tests run frames where destruction,
 * scene changes, prefetching or callbacks need them to take effect.
 */
#include <gtest/gtest.h>

#include "core/pools/PooledObjectManager.h"
#include "core/pools/ScreenIdCache.h"
#include "engine/Log.h"
#include "support/TestWorld.h"

using engine::Object;
using engine::Template;

namespace velmora {
namespace {

// Global because the components that write to it are created from templates and have no link to
// the fixture. The fixture empties it for each test.
std::string noted;

/// Notes what happens to its object, and whether the object was active then.
struct PoolWitness : engine::Component, IPoolingAware {
    // A capital letter means that the owner was active at the time of the call.
    void Note(char what) { noted += Owner().IsActive() ? static_cast<char>(std::toupper(what)) : what; }
    void onObjectReleased(Object&) override { Note('r'); }
    void Reset() override { Note('n'); }
    void OnDestroy() override { noted += '-'; }
};
// Registration lets the templates below create the component by its name.
REGISTER_COMPONENT(PoolWitness);

struct Pools : testing::Test {
    Pools() {
        // The shot has a witness on its root and one on the inactive child, so resetting or
        // releasing a shot notes two letters.
        test.Author("templates/shot.json", R"({ "Prefetchable": { "Id": "shot" }, "PoolWitness": {},
                                      "Wake": { "active": false, "PoolWitness": {} } })");
        test.Author("templates/spark.json", R"({ "Prefetchable": { "Id": "spark", "Destroyable": true } })");
        test.Author("templates/plain.json", "{}");
        noted.clear();
    }
    // Gives null for a template without Prefetchable, so tests that take "plain" must not
    // dereference the result.
    Object* Take(const char* path) {
        return PooledObjectManager::Instance().GetObject(engine::Assets::Load<Template>(path), {1, 2, 3});
    }
    void Release(Object& object) { PooledObjectManager::Instance().ReleaseObject(object); }
    // Counts the objects the pool has made, including those in use or destroyed since. The pool
    // must exist, as the result of the lookup is dereferenced.
    int Made(const char* id) { return PooledObjectManager::Instance().FindPool(id)->PooledCount(); }

    TestWorld test;
};

TEST_F(Pools, TheLastReleasedIsTakenFirst) {
    Object &a = *Take("shot"), &b = *Take("shot");
    EXPECT_EQ(noted, "nnnn") << "reset before it is active, inactive children too";
    EXPECT_TRUE(a.IsActive());
    EXPECT_EQ(a.Position(), engine::vec3(1, 2, 3));
    noted.clear();
    Release(a);
    // The small letter comes from the child, which is inactive by itself, and the capital from the
    // root.
    EXPECT_EQ(noted, "rR") << "children first, while the object is still active";
    EXPECT_FALSE(a.IsActive());
    Release(b);
    EXPECT_EQ(Take("shot"), &b);
    EXPECT_EQ(Take("shot"), &a);
    EXPECT_EQ(Made("shot"), 2);
}

TEST_F(Pools, DestroyableObjectsEndWithTheirFirstRelease) {
    const engine::Ref<Object> spark = Take("spark");
    Release(*spark);
    // Taken before a frame has run, so the pool must not hand out the released spark while its
    // destruction may still be due.
    Object* next = Take("spark");
    EXPECT_NE(next, spark.Get());
    test.RunFrames();
    EXPECT_FALSE(spark);
    EXPECT_EQ(Made("spark"), 2);
}

/// Two templates have the same id when their authors have copied the same example.
TEST_F(Pools, TemplatesWithOneIdDontShareTheirObjects) {
    test.Author("templates/news.json", R"({ "Prefetchable": { "Id": "shot" }, "Letter": {} })");
    // Leaves an idle shot under the shared id. A pool found by id alone would hand it out as news,
    // without the child "Letter".
    Release(*Take("shot"));
    Object* news = Take("news");
    EXPECT_TRUE(news->Find("Letter"));
    Release(*news);
    EXPECT_FALSE(Take("shot")->Find("Letter"));
    EXPECT_EQ(Take("news"), news);
}

TEST_F(Pools, MistakesDoNoHarm) {
    engine::LogRecorder log;
    // Three different gaps follow: a template without Prefetchable, an object without it, and an
    // object that has it but didn't come from a pool.
    EXPECT_EQ(Take("plain"), nullptr);
    EXPECT_TRUE(log.Has("Unknown Prefetchable: plain"));
    Release(Object::Create("stranger"));
    EXPECT_TRUE(log.Has("Object was not a prefetchable!"));
    Release(engine::Assets::Load<Template>("shot")->Instantiate());
    EXPECT_TRUE(log.Has("Object has no pool!"));

    Object& shot = *Take("shot");
    Release(shot);
    // Were the object listed as idle twice, two later callers would get the same one and move it
    // against each other.
    Release(shot);
    EXPECT_TRUE(log.Has("Object was released twice!"));
    EXPECT_EQ(Take("shot"), &shot);
    EXPECT_NE(Take("shot"), &shot) << "an object that was released twice is given out only once";
}

TEST_F(Pools, ObjectsDestroyedWithAnotherParentAreNotHandedOut) {
    Object& parent = Object::Create("parent");
    Object &gone = *Take("shot"), &going = *Take("shot");
    gone.SetParent(&parent);
    going.SetParent(&Object::Create("other"));
    Release(going);
    Release(gone);
    // Both objects are idle in the pool when their parents go. This one is destroyed completely by
    // the frame that follows, while the other parent is destroyed right before the next take, with
    // no frame between. Both must be passed over, so a third object is made.
    parent.Destroy();
    test.RunFrames();
    going.Parent()->Destroy();
    Object* next = Take("shot");
    ASSERT_TRUE(next);
    EXPECT_FALSE(next->IsDestroyed());
    EXPECT_EQ(Made("shot"), 3);
}

TEST_F(Pools, GoWithTheirScene) {
    Take("shot");
    test.Author("scenes/next.json", "{}");
    test.world.LoadScene("next");
    // The load is finished by running frames. After it the old pool is gone, and taking a shot
    // starts a new one that counts from 1.
    test.RunFrames();
    ASSERT_EQ(test.world.SceneName(), "next");
    EXPECT_EQ(PooledObjectManager::Instance().FindPool("shot"), nullptr);
    ASSERT_TRUE(Take("shot"));
    EXPECT_EQ(Made("shot"), 1);
}

TEST_F(Pools, AreFilledBeforeTheCallbackComes) {
    PooledObjectManager& pools = PooledObjectManager::Instance();
    pools.Prefetch(
        {{engine::Assets::Load<Template>("shot"), 2}, {engine::Assets::Load<Template>("spark"), 1}});
    pools.AddPrefetchCompletedCallback(engine::Callback<>::Do([] { noted += '!'; }));
    EXPECT_TRUE(pools.NeedsPrefetching());
    test.RunFrames();
    EXPECT_FALSE(pools.NeedsPrefetching());
    EXPECT_EQ(noted, "") << "prefetching resets no objects, and calls back one frame later";
    test.RunFrames();
    EXPECT_EQ(noted, "!");

    const ObjectPool& shots = *pools.FindPool("shot");
    // Two shots were prefetched, so the third is made on demand: three in total, one of them
    // counted as late.
    for (int i = 0; i < 3; ++i) Take("shot");
    EXPECT_EQ(shots.PooledCount(), 3);
    EXPECT_EQ(shots.OnDemandInitializations(), 1);
}

TEST(ObjectPool, ShowsHowManyOfItsObjectsAreIdle) {
    TestWorld test;
    test.Author("templates/shot.json", R"({ "Prefetchable": { "Id": "shot" } })");
    Object& container = Object::Create("shots");
    ObjectPool pool(engine::Assets::Load<Template>("shot"), container);
    pool.prefetch(12);
    EXPECT_EQ(pool.PooledCount(), 12);
    // Nine of twelve are taken, which leaves three idle and no warning; the tenth leaves two and
    // brings it. The name changes when updateStats is called.
    for (int taken = 0; taken < 9; ++taken) pool.GetObject({}, {1, 0, 0, 0});
    EXPECT_EQ(pool.OnDemandInitializations(), 0);
    pool.updateStats();
    EXPECT_EQ(container.Name(), "shot (3/12) ");
    pool.GetObject({}, {1, 0, 0, 0});
    pool.updateStats();
    EXPECT_EQ(container.Name(), "shot (2/12) !WARN!");
}

TEST(ScreenIdCache, AnIdWithoutEntryStandsForItself) {
    EXPECT_EQ(ScreenIdCache::Instance().Lookup("0123"), "0123");
}

TEST_F(Pools, ClearingEndsEveryObjectOnce) {
    const engine::Ref<Object> used = Take("shot"), idle = Take("shot");
    Release(*idle);
    noted.clear();
    PooledObjectManager::Instance().Clear();
    // Two objects with a witness on root and child make four letters. The idle one counts too,
    // although its own release was noted before the string was emptied.
    EXPECT_EQ(noted.size(), 4u) << "onObjectReleased is called once for each object and child";
    // Taken while the cleared objects may still await destruction, so the frame that follows must
    // end them and leave this one alone.
    Object* next = Take("shot");
    test.RunFrames();
    EXPECT_FALSE(used || idle);
    EXPECT_TRUE(next->IsActive());
}

TEST_F(Pools, ACallbackRunsOnceLateInTheFrame) {
    PooledObjectManager& pools = PooledObjectManager::Instance();
    pools.AddPrefetchCompletedCallback(engine::Callback<>::Do([&] {
        noted += 'a';
        // Added while callbacks are being run, so it has to wait for a later frame instead of
        // joining the current pass.
        pools.AddPrefetchCompletedCallback(engine::Callback<>::Do([] { noted += 'b'; }));
    }));
    test.RunFrames();
    EXPECT_EQ(noted, "a");
    test.RunFrames(2);
    EXPECT_EQ(noted, "ab");
}

/// Starts everything that a component can start in each of its lives.
struct Busy : engine::Component, IPoolingAware {
    void OnStart() override { noted += 's'; }
    // Runs at each activation, so listening and the routine must have ended with the previous
    // life; otherwise a reused object would note b and t twice.
    void OnActivate() override {
        Listen<&Busy::OnBell>(bell);
        StartRoutine(Tick());
    }
    void OnUpdate() override { noted += 'u'; }
    void OnBell() { noted += 'b'; }
    // Has no end of its own and stops when the object's life does.
    engine::Routine Tick() {
        for (;;) {
            co_await engine::EndOfFrame{};
            noted += 't';
        }
    }
    void Reset() override { noted += 'n'; }
    void onObjectReleased(Object&) override {}

    // Shared by all Busy components, so a released one that still listened would be heard.
    static inline engine::Event<> bell;
};
REGISTER_COMPONENT(Busy);

TEST_F(Pools, AReusedObjectStartsLikeANewOne) {
    test.Author("templates/busy.json", R"({ "Prefetchable": { "Id": "busy" }, "Inner": { "Busy": {} } })");
    for (int life = 0; life < 3; ++life) {
        noted.clear();
        Object& object = *Take("busy");
        test.RunFrames();
        Busy::bell();
        test.RunFrames();
        // Taking notes n, the first frame s, u and t, the bell b, and the second frame u and t.
        // The letter s must come back in later lives too.
        EXPECT_EQ(noted, "nsutbut") << "life " << life;
        Release(object);
        // With no frame between release and reuse, anything still left over from this life would
        // show in the letters of the next.
        if (life == 1) continue;  // taken again within the same frame
        Busy::bell();
        test.RunFrames();
        EXPECT_EQ(noted, "nsutbut") << "a released object does nothing";
    }
}

TEST_F(Pools, AnIdleObjectInsideAnotherIsNotReleasedAgain) {
    Object &ship = *Take("shot"), &rider = *Take("shot");
    rider.SetParent(&ship);
    Release(rider);
    noted.clear();
    Release(ship);
    // The rider has witnesses as well, so releasing it again would make four letters instead of
    // two.
    EXPECT_EQ(noted, "rR") << "the idle object inside the ship isn't released again";
}

TEST_F(Pools, AnObjectReleasedInsideAnotherIsReusedWithoutIt) {
    Object &ship = *Take("shot"), &rider = *Take("shot");
    rider.SetParent(&ship);
    Release(rider);
    // An inactive parent would keep the rider inactive, so taking it must also detach it. The ship
    // stands at (1, 2, 3) too, so a position relative to it would come out differently.
    ship.SetActive(false);
    EXPECT_EQ(Take("shot"), &rider);
    EXPECT_TRUE(rider.IsActive());
    EXPECT_EQ(rider.Position(), engine::vec3(1, 2, 3));
}

}  // namespace
}  // namespace velmora
