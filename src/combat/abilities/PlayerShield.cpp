/*
 * Ties a shield to the ship while its object is in use and keeps account of the damage it absorbs.
 * Begin registers it with the player and the shield ring, and onObjectReleased undoes both.
 */
#include "combat/abilities/PlayerShield.h"

#include <algorithm>

#include "combat/Destructible.h"
#include "combat/ShieldRing.h"
#include "engine/audio/AudioSource.h"
#include "rules/BoostHelper.h"

namespace velmora {

void PlayerShield::Begin() {
    AttachToShip(Offset);
    // Needed on each start, since a shield such as PlayerEMPShield hides its bubble when it
    // breaks.
    ShowBubble(true);
    if (Destructible::Player) Destructible::Player->AddShield(*this);
    if (ShieldRing::Current) ShieldRing::Current->Bind(*this);
}

void PlayerShield::ShowBubble(bool shown) {
    if (ColliderObj) ColliderObj->Owner().SetActive(shown);
}

void PlayerShield::PlayEndSound() {
    if (auto* source = Get<engine::AudioSource>()) source->PlayOneShot(EndSound);
}

void PlayerShield::onObjectReleased(engine::Object& released) {
    if (&released == &Owner()) {
        if (ShieldRing::Current) ShieldRing::Current->Unbind();
        if (Destructible::Player) Destructible::Player->RemoveShield();
    }
    Ability::onObjectReleased(released);
}

double CapacityShield::GetFinalAbilityValue(double value) const {
    return BoostHelper::CalculateBoostedValue(CapacityFactor * value, BoostQueryType::AbsorbCapacity);
}

float CapacityShield::CapacityPercentage() const {
    return shieldCapacity > 0 ? static_cast<float>(currentCapacity / shieldCapacity) : 0;
}

// Only calculates and changes nothing: with 30 left, a hit of 50 lets 20 through and a hit of 10
// lets 0 through.
double CapacityShield::TestUseCapacity(double damage) const {
    return std::max(0.0, damage - currentCapacity);
}

double CapacityShield::UseCapacity(double damage) {
    // Must be worked out before the capacity is lowered. A hit of exactly the remaining capacity
    // leaves 0 without breaking the shield.
    const double passing = TestUseCapacity(damage);
    currentCapacity = std::max(0.0, currentCapacity - damage);
    if (passing > 0) {
        PlayEndSound();
        OnBroken();
    }
    return passing;
}

}  // namespace velmora
