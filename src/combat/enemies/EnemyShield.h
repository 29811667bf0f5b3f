#pragma once

// The bubble around an enemy. One with a capacity breaks after enough damage; one without holds until the
// enemy's script takes it down.

#include "combat/IShield.h"
#include "engine/audio/AudioClip.h"
#include "engine/contacts/Collider.h"

namespace velmora {

class EnemyShield : public engine::Component, public IShield {
public:
    void Fields(engine::FieldList& f) {
        f("ColliderObj", ColliderObj);
        f("HasCapacity", HasCapacity);
        f("CapacityFactor", CapacityFactor);
        f("EndSound", EndSound);
    }

    /// Broken through.
    engine::Event<> CapycityEnded;

    engine::Collider* GetCollider() const override { return ColliderObj.Get(); }
    void SetCapacityByHealth(double health) override;
    float CapacityPercentage() const override;
    double UseCapacity(double damage) override;
    double TestUseCapacity(double damage) const override;

private:
    engine::Ref<engine::Collider> ColliderObj;
    bool HasCapacity = false;
    double CapacityFactor = 1;                    // of the enemy's health
    std::shared_ptr<engine::AudioClip> EndSound;  // when it is broken through
    double originalCapycity = 0;
    double capacity = 0;
};

}  // namespace velmora
