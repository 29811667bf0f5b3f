#pragma once

// The bubble around an enemy. With HasCapacity it breaks after enough damage; without, it absorbs everything
// until the enemy's script switches it off.

#include "combat/IShield.h"
#include "engine/audio/AudioClip.h"
#include "engine/contacts/Collider.h"

namespace velmora {

class EnemyShield : public engine::Component, public IShield {
public:
    void Fields(engine::FieldList& f) { f(FIELDS(ColliderObj, HasCapacity, CapacityFactor, EndSound)); }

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
    std::shared_ptr<engine::AudioClip> EndSound;  // when the shield is used up
    double originalCapycity = 0;
    double capacity = 0;
};

}  // namespace velmora
