#pragma once

// Reuses objects that are created and released all the time, such as shots, explosions and icons. Each
// template has a pool of its own that grows when it runs empty. The pools are destroyed with their scene.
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
    /// Asks for that many idle objects. PerformIncrementalPrefetch then creates them one by one.
    void Expect(int count);
    bool NeedsPrefetching() const { return prefetchCount > 0; }
    void PerformIncrementalPrefetch();

    const std::string& Id() const { return source->Get<Prefetchable>()->Id; }
    /// Destroys all its objects, those in use too.
    void Clear();

    /// The number of objects that were ever created.
    int PooledCount() const { return pooledCount; }
    /// How often GetObject found no idle object and had to create one.
    int OnDemandInitializations() const { return onDemandInitializations; }
    /// Writes into the container's name how many of its objects are idle, for debugging: "shot (12/20) ". A
    /// pool that is nearly used up gets a warning there.
    void updateStats();

private:
    engine::Object& Make();
    engine::Object& TakeIdle();

    std::shared_ptr<engine::Template> source;
    engine::Object& container;                            // child of the manager's object
    std::vector<engine::Ref<engine::Object>> pool;        // idle
    std::vector<engine::Ref<engine::Object>> allObjects;  // also those in use
    int pooledCount = 0;
    int prefetchCount = 0;  // idle objects that are still to be created
    int onDemandInitializations = 0;
};

class PooledObjectManager : public SingleComponent<PooledObjectManager, Lifespan::Scene> {
public:
    static constexpr const char* kObjectName = "PooledObjectManager";

    /// An active object in that place; none, with a warning, when the template isn't poolable.
    engine::Object* GetObject(const std::shared_ptr<engine::Template>& source,
                              const engine::vec3& position = {}, const engine::quat& rotation = {1, 0, 0, 0});
    /// One component of such an object: GetObject<Trail>(source). None, too, when it has no such component.
    template <class T>
    T* GetObject(const std::shared_ptr<engine::Template>& source, const engine::vec3& position = {},
                 const engine::quat& rotation = {1, 0, 0, 0}) {
        const engine::Object* object = GetObject(source, position, rotation);
        return object ? object->Get<T>() : nullptr;
    }
    /// Deactivates the object, which keeps its parent. Releasing it again only logs a warning.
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
    /// Destroys all pooled objects. The pools stay, empty.
    void Clear();

    void OnLateUpdate() override;

private:
    /// None, with a warning, when the template isn't poolable.
    ObjectPool* PoolOf(const std::shared_ptr<engine::Template>& source);
    ObjectPool* FindUnfilled();
    void PerformIncrementalPrefetch(double budget);

    /// By template, which its pool keeps alive, not by id: two downloaded templates may have the same id.
    std::unordered_map<const engine::Template*, ObjectPool> pools;
    bool prefetchNeeded = false;
    CallList<> prefetchCompletedCallbacks;
};

}  // namespace velmora
