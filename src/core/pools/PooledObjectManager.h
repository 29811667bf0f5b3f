#pragma once

// Keeps what comes and goes all the time, such as shots, explosions and icons, for the next time it is
// needed. Each template has a pool of its own that grows when it runs empty. The pools go with their scene.
//
//     Object* shot = PooledObjectManager::Instance().GetObject(projectile, muzzle, direction);
//     PooledObjectManager::Instance().ReleaseObject(*shot);

#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

#include "core/events/CallList.h"
#include "core/pools/Prefetchable.h"
#include "core/scene/SingleComponent.h"
#include "engine/Template.h"

namespace velmora {

/// The pool of one template, which it keeps loaded.
class ObjectPool {
public:
    ObjectPool(std::shared_ptr<engine::Template> source, engine::Object& container)
        : source(std::move(source)), container(container) {}

    /// The object that was released last, or a new one.
    engine::Object& GetObject(const engine::vec3& position, const engine::quat& rotation);
    void ReleaseObject(engine::Object& object, Prefetchable& prefetchable);

    /// Makes that many more idle objects at once.
    void prefetch(int count);
    /// Asks for that many idle objects. They are made one by one, by whoever has time for it.
    void Expect(int count);
    bool NeedsPrefetching() const { return prefetchCount > 0; }
    void PerformIncrementalPrefetch();

    const std::string& Id() const { return source->Get<Prefetchable>()->Id; }
    /// Ends all its objects, those in use too.
    void Clear();

    /// All that were ever made.
    int PooledCount() const { return pooledCount; }
    /// How often somebody had to wait for a new one.
    int OnDemandInitializations() const { return onDemandInitializations; }
    /// Writes into the container's name how many of its objects are idle, for whoever looks at the tree:
    /// "shot (12/20) ". A pool that is nearly used up gets a warning there.
    void updateStats();

private:
    engine::Object& Make();
    engine::Object& TakeIdle();

    std::shared_ptr<engine::Template> source;
    engine::Object& container;                            // below the manager, which never lets go of it
    std::vector<engine::Ref<engine::Object>> pool;        // idle
    std::vector<engine::Ref<engine::Object>> allObjects;  // also those in use
    int pooledCount = 0;
    int prefetchCount = 0;  // still to be made ahead of need
    int onDemandInitializations = 0;
};

class PooledObjectManager : public SingleComponent<PooledObjectManager, Lifespan::Scene> {
public:
    static constexpr const char* kObjectName = "PooledObjectManager";

    /// An active object in that place; none, with a warning, when the template isn't poolable.
    engine::Object* GetObject(const std::shared_ptr<engine::Template>& source,
                              const engine::vec3& position = {}, const engine::quat& rotation = {1, 0, 0, 0});
    /// The object stays where it is in the tree and sleeps. Releasing it again does nothing.
    void ReleaseObject(engine::Object& object);

    /// Fills pools ahead of need, a little in each frame.
    void Prefetch(const std::vector<PrefetchInfo>& needed);
    bool NeedsPrefetching() const { return prefetchNeeded; }
    /// Calls back once, late in the frame, when everything else has had its update and no pool is being
    /// filled.
    void AddPrefetchCompletedCallback(engine::Callback<> callback) {
        prefetchCompletedCallbacks.Add(std::move(callback));
    }
    const ObjectPool* FindPool(const std::string& id) const;
    /// Ends all pooled objects. The pools stay, empty.
    void Clear();

    void OnLateUpdate() override;

private:
    /// None, with a warning, when the template isn't poolable.
    ObjectPool* PoolOf(const std::shared_ptr<engine::Template>& source);
    ObjectPool* FindUnfilled();
    void PerformIncrementalPrefetch(double budget);

    /// By template, which the pool keeps. Two that came over the net may have the same id.
    std::unordered_map<const engine::Template*, ObjectPool> pools;
    bool prefetchNeeded = false;
    CallList<> prefetchCompletedCallbacks;
};

}  // namespace velmora
