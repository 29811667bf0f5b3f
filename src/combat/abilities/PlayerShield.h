#pragma once

// What the player's shields share: one flies around the ship, and takes its damage until it is used up.

#include "combat/IShield.h"
#include "combat/abilities/Ability.h"
#include "engine/audio/AudioClip.h"
#include "engine/contacts/Collider.h"

namespace velmora {

class PlayerShield : public Ability, public IShield {
public:
    void Fields(engine::FieldList& f) {
        f("Offset", Offset), f("ColliderObj", ColliderObj), f("EndSound", EndSound);
    }

    // Shields have no luck.
    double GetDefaultCritChance() const override { return 0; }
    double GetDefaultCritFactor() const override { return 0; }
    void SetCritStats(double, double) override {}

    engine::Collider* GetCollider() const override { return ColliderObj.Get(); }
    void SetCapacityByHealth(double) override {}  // the ability's value decides

    void onObjectReleased(engine::Object& released) override;

protected:
    void Begin() override;
    void ShowBubble(bool shown);
    /// It is used up: the ship stands unprotected.
    void SoundEnd();

private:
    engine::vec3 Offset{0};
    engine::Ref<engine::Collider> ColliderObj;
    std::shared_ptr<engine::AudioClip> EndSound;
};

/// Holds until so much damage has hit it. What is too much passes through.
class CapacityShield : public PlayerShield {
public:
    void Fields(engine::FieldList& f) { PlayerShield::Fields(f), f("CapacityFactor", CapacityFactor); }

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
