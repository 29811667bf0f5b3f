#pragma once

// A component is one ability of an object: it moves, shoots, shows a text. It overrides the hooks it needs.
// An object from a pool lives many lives, so what belongs to one life must not stand in a hook that runs
// once:
//
//     hook            how often            what is true then
//     OnCreate        once                 the whole tree is built; nothing is placed or switched on yet
//     Reset           each life            (pooled objects) still off, and not yet in its new place
//     OnActivate      each switching on    on, but from a pool not yet in its new place
//     Init, Show      each opening         (screens) on, and in their layer
//     OnStart         each life            before the first update; the frame's other new objects exist
//     OnUpdate        each frame           in the order of phases
//     OnLateUpdate    each frame           contacts and animation have happened
//     OnDeactivate    each switching off   object still whole; Listen() ends right afterwards
//     onObjectReleased  each life          (pooled objects) just before it goes off and its routines end
//     OnDestroy       once                 its object is still whole
//
// A destroyed object has already left its parent when OnDeactivate and OnDestroy run.

#include "engine/Callback.h"
#include "engine/Class.h"
#include "engine/Ref.h"
#include "engine/Routine.h"

namespace engine {

class Collider;
class Object;

/// A class can declare that it needs another component on the same object, which is added if it is missing:
/// using Needs = Rectangle;
class Component : public Living {
public:
    Component() = default;
    ~Component() override;
    Component(const Component&) = delete;
    Component& operator=(const Component&) = delete;

    void Fields(FieldList&) {}

    /// Once, as soon as the whole tree around it is built; also while the object is inactive.
    virtual void OnCreate() {}
    /// Each time the object, or this component, is switched on.
    virtual void OnActivate() {}
    /// Before the first update; for an object from a pool, in each of its lives.
    virtual void OnStart() {}
    /// Each frame, in the order of phases. A component that doesn't override it isn't called again.
    virtual void OnUpdate() { hasUpdate = false; }
    /// Each frame, after contacts and animation.
    virtual void OnLateUpdate() { hasLateUpdate = false; }
    /// A collider of this object begins, or ends, to touch another one. When no component of the collider's
    /// object has the hook, the nearest parent that has it gets the call.
    virtual void OnContact(Collider& /*own*/, Collider& /*other*/) { hasContact = false; }
    virtual void OnContactEnd(Collider& /*own*/, Collider& /*other*/) { hasContactEnd = false; }
    /// An animation clip has just changed one of the fields that Fields() lists.
    virtual void OnAnimated() {}
    virtual void OnDeactivate() {}
    /// At the end of the frame in which it was destroyed. Its object is still whole.
    virtual void OnDestroy() {}

    Object& Owner() const { return *owner; }
    /// The first component of that class on the same object. Object also searches parents and children.
    template <class T>
    T* Get() const;

    bool IsEnabled() const { return enabled; }
    void SetEnabled(bool on);
    /// Whether this component, its object and all the object's parents are switched on.
    bool IsActive() const { return active; }
    /// Alive until the component is next switched off.
    Liveness Presence() const { return wakefulness.Life(); }

    /// Runs the routine at once until it first waits, then goes on with it at the end of each frame. It ends
    /// with this component.
    void StartRoutine(Routine routine);
    void StopRoutines();

    /// Adds a listener that is removed when this component is switched off, so call it in each OnActivate:
    /// Listen<&PlayerShip::OnDied>(destructible->Died);
    /// Event::Remove doesn't find such a listener.
    template <auto Member, class... Args>
    void Listen(Event<Args...>& event) {
        event += Callback<Args...>::template Of<Member>(static_cast<ClassOfMember<Member>*>(this),
                                                        wakefulness.Life());
    }

    bool IsDestroyed() const { return doomed; }

    const ClassInfo& Class() const { return *info; }

private:
    friend class Object;
    friend class World;
    friend class NodeReader;
    friend class Contacts;

    /// Its life ends each time the component is switched off.
    struct Wakefulness : Living {
        using Living::BeginNewLife;
    };
    void RefreshActive();
    template <class T>
    friend ClassInfo& ComponentClass();

    Object* owner = nullptr;
    const ClassInfo* info = nullptr;
    uint64_t order = 0;       // of creation, decides between components of one phase
    uint64_t firstRound = 0;  // of updates that includes this component
    bool enabled = true;
    bool active = false;
    bool created = false;   // from OnCreate until OnDestroy
    bool started = false;   // from OnStart until its object is released for reuse
    bool doomed = false;    // its object was destroyed, and is deleted at the end of the frame
    bool arriving = false;  // in the world's list of newcomers
    bool updating = false;  // in its list of updates
    // Each is true until its hook turns out not to be overridden.
    bool hasUpdate = true;
    bool hasLateUpdate = true;
    bool hasContact = true;
    bool hasContactEnd = true;
    Wakefulness wakefulness;
};

template <class T>
ClassInfo& ComponentClass() {
    ClassInfo& info = ClassOf<T, Component>();
    if (!info.makeComponent)
        info.makeComponent = []() -> std::unique_ptr<Component> {
            auto component = std::make_unique<T>();
            component->info = &ClassOf<T, Component>();
            return component;
        };
    if constexpr (requires { typename T::Needs; }) info.needs = &ComponentClass<typename T::Needs>;
    return info;
}

}  // namespace engine
