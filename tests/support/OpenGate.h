#pragma once

// Lets all shots of enemies through, or none.

#include "combat/FireGate.h"

namespace velmora {

struct OpenGate : engine::Living, FireGate {
    OpenGate() { Current = this; }
    bool IsDamageAllowedForGroup(double) const override { return isOpen; }
    void CommitDamage(double damage) override { committed += damage; }
    bool isOpen = true;
    double committed = 0;
};

}  // namespace velmora
