#pragma once

// The base of the player's shields: a bubble around the ship that absorbs damage until it is used up.

#include "combat/IShield.h"
#include "combat/abilities/Ability.h"
#include "engine/audio/AudioClip.h"
#include "engine/contacts/Collider.h"

namespace velmora {

class PlayerShield : public Ability, public IShield {
public:
    void Fields(engine::FieldList& f) { f(FIELDS(Offset, ColliderObj, EndSound)); }

    // Boosts for critical hits don't apply to shields, not even to the explosion of PlayerEMPShield.
    double GetDefaultCritChance() const override { return 0; }
    double GetDefaultCritFactor() const override { return 0; }
    void SetCritStats(double, double) override {}

    engine::Collider* GetCollider() const override { return ColliderObj.Get(); }
    void SetCapacityByHealth(double) override {}  // SetAbilityValue sets the capacity

    void onObjectReleased(engine::Object& released) override;

protected:
    void Begin() override;
    void ShowBubble(bool shown);
    void PlayEndSound();

private:
    engine::vec3 Offset{0};
    engine::Ref<engine::Collider> ColliderObj;
    std::shared_ptr<engine::AudioClip> EndSound;
};

/// Absorbs a fixed amount of damage. Of the hit that breaks it, the excess passes through to the ship.
class CapacityShield : public PlayerShield {
public:
    void Fields(engine::FieldList& f) { PlayerShield::Fields(f), f(FIELDS(CapacityFactor)); }

    void SetAbilityValue(double value) override {
        shieldCapacity = currentCapacity = GetFinalAbilityValue(value);
    }
    /// The capacity.
    double GetFinalAbilityValue(double value) const override;
    float CapacityPercentage() const override;
    double UseCapacity(double damage) override;
    double TestUseCapacity(double damage) const override;

protected:
    virtual void OnBroken() = 0;

private:
    double CapacityFactor = 1;
    double shieldCapacity = 0;
    double currentCapacity = 0;
};

}  // namespace velmora
