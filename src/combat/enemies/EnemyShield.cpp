/*
 * Keeps the shield's remaining capacity: SetCapacityByHealth fills it, UseCapacity drains it, and
 * TestUseCapacity works out what would pass through without changing anything.
 */
#include "combat/enemies/EnemyShield.h"

#include <algorithm>

#include "engine/audio/AudioSource.h"

namespace velmora {

REGISTER_COMPONENT(EnemyShield);

void EnemyShield::SetCapacityByHealth(double health) {
    originalCapycity = capacity = CapacityFactor * health;
}

float EnemyShield::CapacityPercentage() const {
    return originalCapycity > 0 ? static_cast<float>(capacity / originalCapycity) : 0;
}

double EnemyShield::TestUseCapacity(double damage) const {
    return HasCapacity ? std::max(0.0, damage - capacity) : 0;
}

double EnemyShield::UseCapacity(double damage) {
    if (!HasCapacity) return 0;
    // Must be worked out before the capacity shrinks. With 30 left, a hit of 50 passes 20 on and
    // ends the shield.
    const double passing = TestUseCapacity(damage);
    capacity = std::max(0.0, capacity - damage);
    CapacityUsed(*this);
    if (passing > 0) {
        if (auto* source = Get<engine::AudioSource>()) source->PlayOneShot(EndSound);
        CapycityEnded();
    }
    return passing;
}

}  // namespace velmora
