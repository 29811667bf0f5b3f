#pragma once

// A chest that flies by and waits for a tap. Whoever takes care of taps gives it back to its pool; its script
// ends with that.

#include "core/pools/Prefetchable.h"
#include "script/ScriptedObject.h"

namespace velmora {

class Chest;

/// Knows the chests that are there to be tapped. The level implements it.
class FlyingChests {
public:
    virtual ~FlyingChests() = default;
    static inline engine::Ref<FlyingChests> Current;

    virtual void RegisterChest(Chest& chest) = 0;
    virtual void UnregisterChest(Chest& chest) = 0;
    /// Collects the chest that flies there, if there is one.
    virtual void CheckTap(engine::vec2 pixel) = 0;
    /// None when no such chest is there.
    virtual Chest* GetByName(const std::string& name) const = 0;
};

class Chest : public engine::Component, public IPoolingAware, public statemachine::IScriptEnding {
public:
    /// It has gone back to its pool.
    engine::Event<Chest&> ChestClicked;

    void Reset() override;
    void onObjectReleased(engine::Object& released) override;
};

}  // namespace velmora
