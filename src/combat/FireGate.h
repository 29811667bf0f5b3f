#pragma once

// Enemies may do only so much damage in a second, however many they are. Each gun that aims at the player
// asks the level before it fires.

#include "engine/Ref.h"

namespace velmora {

class FireGate {
public:
    virtual ~FireGate() = default;
    static inline engine::Ref<FireGate> Current;

    virtual bool IsDamageAllowedForGroup(double damage) const = 0;
    virtual void CommitDamage(double damage) = 0;

    /// Asks, and counts the shot when it may be fired. Without a level nobody fires.
    static bool Pass(double damage) {
        if (!Current || !Current->IsDamageAllowedForGroup(damage)) return false;
        Current->CommitDamage(damage);
        return true;
    }
};

}  // namespace velmora
