/*
 * Hands out objects made from templates and takes them back for reuse. The manager finds or
 * creates the pool by template; the pool takes an idle object or makes one, resets its components
 * and activates it. On release the object finds its way back through madeFrom, its components are
 * told, and it is deactivated or destroyed. Requested stocks are filled in the late update, within
 * a time budget. The idle flag must agree with membership in the pool's list, since it guards
 * against double release and keeps idle children out of their parents' calls.
 */
#include "core/pools/PooledObjectManager.h"

#include <algorithm>

#include "engine/Log.h"
#include "engine/Platform.h"

using engine::Object;
using engine::Template;

namespace velmora {

REGISTER_COMPONENT(Prefetchable);
REGISTER_COMPONENT(PooledObjectManager);

namespace {

// The components that are still to be called, as a stack: a call may take or release other objects, whose
// components are then pushed on top.
std::vector<IPoolingAware*> waiting;

/// Parents first. Idle pooled objects among the children are left out: they are reset when they are taken
/// themselves.
void FindPoolingAware(const Object& object) {
    // Pushed before the children's components and therefore popped after them, which gives the
    // order that IPoolingAware promises.
    for (const auto& component : object.Components())
        if (auto* aware = dynamic_cast<IPoolingAware*>(component.get()); aware && !component->IsDestroyed())
            waiting.push_back(aware);
    for (const auto& child : object.Children()) {
        const auto* pooled = child->Get<Prefetchable>();
        if (!child->IsDestroyed() && !(pooled && pooled->IsIdle())) FindPoolingAware(*child);
    }
}

template <class F>
void ForEachPoolingAware(Object& object, F call) {
    // Marks where this call's share of the stack begins. If 3 components are waiting when a nested
    // call pushes 2, the nested loop stops at 3 again and leaves those to the outer one.
    const size_t ours = waiting.size();
    FindPoolingAware(object);
    while (waiting.size() > ours) {
        IPoolingAware& next = *waiting.back();
        // Popped before the call, because the call may push further components on top.
        waiting.pop_back();
        call(next);
    }
}

}  // namespace

Object& ObjectPool::Make() {
    ++pooledCount;
    // An object made on demand counts towards the requested stock too: with 7 still to be created,
    // a GetObject on an empty pool leaves 6.
    prefetchCount = std::max(0, prefetchCount - 1);
    Object& object = source->Instantiate(&container, false);
    allObjects.emplace_back(&object);
    object.Get<Prefetchable>()->madeFrom = source.get();
    return object;
}

void ObjectPool::prefetch(int count) {
    for (; count > 0; --count) {
        Object& object = Make();
        object.Get<Prefetchable>()->idle = true;
        pool.emplace_back(&object);
    }
}

void ObjectPool::Expect(int count) {
    // Requests aren't added up; the largest shortage counts. With 3 idle objects, a request for 10
    // leaves 7 to create, and a later one for 5 changes nothing.
    prefetchCount = std::max(prefetchCount, count - static_cast<int>(pool.size()));
}

void ObjectPool::PerformIncrementalPrefetch() {
    if (NeedsPrefetching()) prefetch(1);
}

void ObjectPool::updateStats() {
    const int idle = static_cast<int>(pool.size());
    // Short means that less than a quarter is idle, in a pool of more than 10: 4 of 20 gets the
    // warning (16 < 20), 5 of 20 doesn't.
    const bool isShort = pooledCount > 10 && idle * 4 < pooledCount;
    container.SetName(source->Name() + " (" + std::to_string(idle) + "/" + std::to_string(pooledCount) +
                      ") " + (isShort ? "!WARN!" : ""));
}

void ObjectPool::Clear() {
    pool.clear();
    // The list is emptied before the loop, since a component may release another object from its
    // callback, and releasing a destroyable one erases it from allObjects.
    for (const engine::Ref<Object>& object : std::exchange(allObjects, {})) {
        if (!object || object->IsDestroyed()) continue;
        ForEachPoolingAware(*object, [&](IPoolingAware& component) { component.onObjectReleased(*object); });
        object->Destroy();
    }
}

Object& ObjectPool::TakeIdle() {
    while (!pool.empty()) {
        const engine::Ref<Object> last = pool.back();
        pool.pop_back();
        if (last && !last->IsDestroyed()) return *last;  // it may have been destroyed with its parent
    }
    ++onDemandInitializations;
    return Make();
}

Object& ObjectPool::GetObject(const engine::vec3& position, const engine::quat& rotation) {
    Object& object = TakeIdle();
    // A released object keeps its parent. Below an inactive one it couldn't become active again.
    if (!object.Parent()->IsActive()) object.SetParent(&container);
    object.Get<Prefetchable>()->idle = false;
    ForEachPoolingAware(object, [](IPoolingAware& component) { component.Reset(); });
    object.SetActive(true);
    // Without a given position, an element of the interface stays where its template has it.
    if (!object.GetPlacement() || position != engine::vec3(0)) object.Teleport(position);
    object.SetRotation(rotation);
    return object;
}

void ObjectPool::ReleaseObject(Object& object, Prefetchable& prefetchable) {
    if (prefetchable.idle) return engine::LogWarning("Object was released twice!", object.Name());
    // Set before the components are called: if one of them releases the same object again, that
    // ends at the warning above instead of recursing.
    prefetchable.idle = true;
    ForEachPoolingAware(object, [&](IPoolingAware& component) { component.onObjectReleased(object); });
    if (prefetchable.Destroyable) {
        // Destroyable objects never enter the idle list, so each GetObject for their template
        // makes a new one once the prefetched ones are used up.
        std::erase(allObjects, engine::Ref<Object>(&object));
        return object.Destroy();
    }
    object.DeactivateForReuse();
    pool.emplace_back(&object);
}

ObjectPool* PooledObjectManager::PoolOf(const std::shared_ptr<Template>& source) {
    const Prefetchable* prefetchable = source ? source->Get<Prefetchable>() : nullptr;
    if (!prefetchable || prefetchable->Id.empty()) {
        engine::LogWarning("Unknown Prefetchable: " + (source ? source->Name() : "none"));
        return nullptr;
    }
    auto found = pools.find(source.get());
    // The pool is created at the first request for its template. Adding to an unordered_map leaves
    // references to its other elements valid, so a component may request a new template while
    // another pool is still at work.
    if (found == pools.end())
        found = pools.try_emplace(source.get(), source, Object::Create(source->Name(), &Owner())).first;
    return &found->second;
}

Object* PooledObjectManager::GetObject(const std::shared_ptr<Template>& source, const engine::vec3& position,
                                       const engine::quat& rotation) {
    ObjectPool* pool = PoolOf(source);
    return pool ? &pool->GetObject(position, rotation) : nullptr;
}

void PooledObjectManager::ReleaseObject(Object& object) {
    auto* prefetchable = object.Get<Prefetchable>();
    if (!prefetchable) return engine::LogWarning("Object was not a prefetchable!", object.Name());
    // An object that no pool made has a null madeFrom, which is never a key here, so it ends at
    // the warning.
    const auto found = pools.find(prefetchable->madeFrom);
    if (found == pools.end()) return engine::LogWarning("Object has no pool!", object.Name());
    found->second.ReleaseObject(object, *prefetchable);
}

void PooledObjectManager::Prefetch(const std::vector<PrefetchInfo>& needed) {
    for (const PrefetchInfo& info : needed)
        if (ObjectPool* pool = PoolOf(info.Template)) pool->Expect(info.Count);
    // Stays false when the pools already hold enough idle objects; the callbacks then run at the
    // next late update.
    prefetchNeeded = FindUnfilled() != nullptr;
}

void PooledObjectManager::OnLateUpdate() {
    if (prefetchNeeded)
        PerformIncrementalPrefetch(0.02);
    else
        prefetchCompletedCallbacks.CallAndForget();
}

// The budget is in seconds and is checked after each object, so at least one is made per call,
// however long it takes. When time runs out, prefetchNeeded stays true, even if that object was
// the last; the next call then finds nothing to fill and clears it. The completion callbacks
// follow one late update after that.
void PooledObjectManager::PerformIncrementalPrefetch(double budget) {
    const double start = engine::TheClock().RealSeconds();
    while (ObjectPool* pool = FindUnfilled()) {
        while (pool->NeedsPrefetching()) {
            pool->PerformIncrementalPrefetch();
            if (engine::TheClock().RealSeconds() - start >= budget) return;
        }
    }
    prefetchNeeded = false;
}

ObjectPool* PooledObjectManager::FindUnfilled() {
    const auto unfilled =
        std::find_if(pools.begin(), pools.end(), [](auto& entry) { return entry.second.NeedsPrefetching(); });
    return unfilled == pools.end() ? nullptr : &unfilled->second;
}

void PooledObjectManager::Clear() {
    for (auto& [source, pool] : pools) pool.Clear();
}

// Searches all pools, as they are keyed by template. When two templates share an id, either pool
// may be returned, because the map has no fixed order.
const ObjectPool* PooledObjectManager::FindPool(const std::string& id) const {
    const auto found =
        std::ranges::find_if(pools, [&](const auto& entry) { return entry.second.Id() == id; });
    return found == pools.end() ? nullptr : &found->second;
}

}  // namespace velmora
