#pragma once

// What makes a template poolable, and how its components take part in that.

#include <memory>
#include <string>
#include <vector>

#include "core/HasUUID.h"
#include "engine/Component.h"
#include "engine/Template.h"

namespace velmora {

/// Stands on the root of each poolable template, and so on every object made from it.
class Prefetchable : public engine::Component, public HasUUID {
public:
    void Fields(engine::FieldList& f) {
        f("Destroyable", Destroyable);
        f.Own("Id", Id);
    }
    const std::string& GetUUID() const override { return Id; }
    /// Sleeps in its pool.
    bool IsIdle() const { return idle; }

    bool Destroyable = false;  // released objects end instead of being kept for the next time
    std::string Id;            // its name to conditions, unlike that of every other template

private:
    friend class ObjectPool;
    friend class PooledObjectManager;
    const engine::Template* madeFrom = nullptr;  // by its pool
    bool idle = false;                           // lies there
};

/// For components that must start anew each time their object is taken from its pool. Children are told
/// before their parents.
class IPoolingAware {
public:
    virtual ~IPoolingAware() = default;
    /// The released object is this component's own or one around it.
    virtual void onObjectReleased(engine::Object& released) = 0;
    /// Before the object is switched on and placed.
    virtual void Reset() = 0;
};

/// So many objects of a template should lie ready.
struct PrefetchInfo {
    std::shared_ptr<engine::Template> Template;
    int32_t Count = 0;
};

/// For components that take objects from pools themselves: a gun names its shots, a shot its explosion.
class IPrefetchRequired {
public:
    virtual ~IPrefetchRequired() = default;
    virtual std::vector<PrefetchInfo> RequiredPrefetchables() const = 0;
};

}  // namespace velmora
