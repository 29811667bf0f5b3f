#pragma once

// Limits the damage per second of all enemies' shots together, however many enemies there are. Each gun asks
// the level, which implements this, before it fires a shot at the player. Beams and bombs aren't limited.

#include "engine/Ref.h"

namespace velmora {

class FireGate {
public:
    virtual ~FireGate() = default;
    static inline engine::Ref<FireGate> Current;

    virtual bool IsDamageAllowedForGroup(double damage) const = 0;
    virtual void CommitDamage(double damage) = 0;

    /// True when the shot may be fired; its damage then counts towards the limit. Without a level always
    /// false.
    static bool Pass(double damage) {
        if (!Current || !Current->IsDamageAllowedForGroup(damage)) return false;
        Current->CommitDamage(damage);
        return true;
    }
};

}  // namespace velmora
