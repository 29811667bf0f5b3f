#pragma once

// What makes a template poolable, and how its components take part in that.

#include <memory>
#include <string>
#include <vector>

#include "core/HasUUID.h"
#include "engine/Component.h"
#include "engine/Template.h"

namespace velmora {

/// Belongs to the root of each poolable template, and so to every object made from it.
class Prefetchable : public engine::Component, public HasUUID {
public:
    void Fields(engine::FieldList& f) {
        f.Own(FIELDS(Id));
        f(FIELDS(Destroyable));
    }
    const std::string& GetUUID() const override { return Id; }
    /// The object isn't in use, but waits in its pool.
    bool IsIdle() const { return idle; }

    bool Destroyable = false;  // released objects are destroyed instead of being reused
    std::string Id;            // unique among the game's templates; conditions refer to it

private:
    friend class ObjectPool;
    friend class PooledObjectManager;
    const engine::Template* madeFrom = nullptr;  // set by its pool
    bool idle = false;
};

/// For components that must be reset each time their object is taken from its pool. Children are called
/// before their parents.
class IPoolingAware {
public:
    virtual ~IPoolingAware() = default;
    /// `released` is the component's own object or one of its parents.
    virtual void onObjectReleased(engine::Object& released) = 0;
    /// Called before the object is activated and moved to its position.
    virtual void Reset() = 0;
};

/// How many idle objects of a template should be in its pool.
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
