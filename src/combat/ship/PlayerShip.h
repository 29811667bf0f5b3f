#pragma once

// The player's ship. It chooses the machine gun's target, and recalculates the weapons' damage and the hull's
// health whenever upgrades, parts or boosts change. PlayerShipHelper builds it.

#include "combat/Destructible.h"
#include "core/ShipTypes.h"
#include "core/pools/Prefetchable.h"
#include "core/scene/CachedCamera.h"

namespace velmora {

class Enemy;
class MissileLauncher;
class Weapon;

class PlayerShip : public engine::Component, public IPoolingAware {
public:
    void Fields(engine::FieldList& f);

    /// Raised just before lethal damage counts. A listener can still prevent it with SetInvincibleMode.
    engine::Event<> BeforeLethalPlayerDamage;

    velmora::Destructible& Destructible() const { return *destructible; }
    velmora::MissileLauncher* MissileLauncher() const { return missileLauncher.Get(); }
    /// The parent object of the ship's parts.
    engine::Object& PartContainer() const { return ShipPartContainer ? *ShipPartContainer : Owner(); }
    bool IsAlive() const { return destructible->IsAlive(); }
    void SetInvincibleMode(bool invincible) { destructible->SetInvincible(invincible); }

    /// Switches the machine gun on, if the player has unlocked it.
    void ActivateWeapons();
    void DeactivatWeapons();
    /// Attaches this machine gun to the ship. The previous one returns to its pool.
    void SetMGWeapon(engine::Object& gun);

    void OnCreate() override;
    void Reset() override;
    void onObjectReleased(engine::Object& released) override;
    void OnUpdate() override;

private:
    void OnShipPropertyUpgraded(ShipPropertyType type);
    void OnBoostsUpdated();
    void UpdateMachineGun();
    static bool IsDoubled();
    void UpdateMissiles();
    void UpdateHull();
    void OnBeforeLethalDamage() { BeforeLethalPlayerDamage(); }
    void OnDied();
    bool CanFight(const Enemy& enemy);

    engine::Ref<engine::Object> ShipPartContainer;
    engine::quat StaticRotation{1, 0, 0, 0};
    std::shared_ptr<engine::Template> Explosion;
    engine::Ref<velmora::MissileLauncher> missileLauncher;
    engine::Ref<Weapon> MachineGun;
    bool isDoubled = false;  // a temporary boost doubles the gun's damage
    engine::Ref<engine::Object> mgWeapon;

    engine::Ref<velmora::Destructible> destructible;
    engine::Ref<Enemy> selectedEnemy;
    util::CachedCamera mainCamera;
};

}  // namespace velmora
