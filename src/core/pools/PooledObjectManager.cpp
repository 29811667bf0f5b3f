#include "core/pools/PooledObjectManager.h"

#include "engine/Log.h"

using engine::Object;
using engine::Template;

namespace velmora {

REGISTER_COMPONENT(Prefetchable);
REGISTER_COMPONENT(PooledObjectManager);

namespace {

template <class F>
void ForEachPoolingAware(Object& object, F call) {
    // What is called may take and release other objects, whose lists then lie on top of this one.
    static std::vector<IPoolingAware*> waiting;
    const size_t ours = waiting.size();
    object.ForEachInChildren<IPoolingAware>([](IPoolingAware& component) { waiting.push_back(&component); });
    while (waiting.size() > ours) {
        IPoolingAware& next = *waiting.back();
        waiting.pop_back();
        call(next);
    }
}

}  // namespace

Object& ObjectPool::TakeIdle() {
    while (!pool.empty()) {
        const engine::Ref<Object> last = pool.back();
        pool.pop_back();
        if (last && !last->IsDestroyed()) return *last;  // it may have gone together with a parent
    }
    ++pooledCount;
    return source->Instantiate(&container, false);
}

Object& ObjectPool::GetObject(const engine::vec3& position, const engine::quat& rotation) {
    Object& object = TakeIdle();
    object.Get<Prefetchable>()->idle = false;
    ForEachPoolingAware(object, [](IPoolingAware& component) { component.Reset(); });
    object.SetActive(true);
    object.Teleport(position);
    object.SetRotation(rotation);
    return object;
}

void ObjectPool::ReleaseObject(Object& object, Prefetchable& prefetchable) {
    if (prefetchable.idle) return engine::LogWarning("Object was released twice!", object.Name());
    prefetchable.idle = true;
    ForEachPoolingAware(object, [&](IPoolingAware& component) { component.onObjectReleased(object); });
    if (prefetchable.Destroyable) return object.Destroy();
    object.SetActive(false);
    pool.emplace_back(&object);
}

Object* PooledObjectManager::GetObject(const std::shared_ptr<Template>& source, const engine::vec3& position,
                                       const engine::quat& rotation) {
    const Prefetchable* prefetchable = source ? source->Get<Prefetchable>() : nullptr;
    if (!prefetchable || prefetchable->Id.empty()) {
        engine::LogWarning("Unknown Prefetchable: " + (source ? source->Name() : "none"));
        return nullptr;
    }
    auto found = pools.find(prefetchable->Id);
    if (found == pools.end())
        found = pools.try_emplace(prefetchable->Id, source, Object::Create(source->Name(), &Owner())).first;
    return &found->second.GetObject(position, rotation);
}

void PooledObjectManager::ReleaseObject(Object& object) {
    auto* prefetchable = object.Get<Prefetchable>();
    if (!prefetchable) return engine::LogWarning("Object was not a prefetchable!", object.Name());
    const auto found = pools.find(prefetchable->Id);
    if (found == pools.end()) return engine::LogWarning("Object has no pool!", object.Name());
    found->second.ReleaseObject(object, *prefetchable);
}

const ObjectPool* PooledObjectManager::FindPool(const std::string& id) const {
    const auto found = pools.find(id);
    return found == pools.end() ? nullptr : &found->second;
}

}  // namespace velmora
