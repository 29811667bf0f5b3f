#pragma once

// A chest that flies by until the player taps it. The tap's handler returns the chest to its pool, which ends
// its script.

#include "core/pools/Prefetchable.h"
#include "script/ScriptedObject.h"

namespace velmora {

class Chest;

/// The chests that are in flight. Implemented by FlyingChestContext in src/screens.
class FlyingChests {
public:
    virtual ~FlyingChests() = default;
    static inline engine::Ref<FlyingChests> Current;

    virtual void RegisterChest(Chest& chest) = 0;
    virtual void UnregisterChest(Chest& chest) = 0;
    /// Collects the chest at this point of the screen, if there is one.
    virtual void CheckTap(engine::vec2 pixel) = 0;
    /// Null when there is no chest with this name.
    virtual Chest* GetByName(const std::string& name) const = 0;
};

class Chest : public engine::Component, public IPoolingAware, public statemachine::IScriptEnding {
public:
    /// Raised when the chest returns to its pool, after a tap or at the end of its script.
    engine::Event<Chest&> ChestClicked;

    void Reset() override;
    void onObjectReleased(engine::Object& released) override;
};

}  // namespace velmora
