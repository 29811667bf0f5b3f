/*
 * Passes the player's upgrades and boosts on to the hull, the machine gun and the missile
 * launcher, and keeps the gun supplied with a target. OnCreate finds the Destructible that Reset
 * needs, so it must run first. Reset makes the ship the current player and subscribes to the
 * events, after which each event recalculates the values concerned. OnUpdate covers what no event
 * reports. On death the ship goes back to its pool, and onObjectReleased clears the entry for the
 * current player.
 */
#include "combat/ship/PlayerShip.h"

#include "combat/enemies/EnemyManager.h"
#include "combat/ship/MissileLauncher.h"
#include "combat/weapons/Weapon.h"
#include "core/Phase.h"
#include "core/pools/PooledObjectManager.h"
#include "rules/BoostHelper.h"
#include "rules/BoostManager.h"
#include "rules/ShipManager.h"

using velmora::BoostHelper::CalculateBoostedValue;

namespace velmora {

REGISTER_COMPONENT(PlayerShip, Phase::Ships);

void PlayerShip::Fields(engine::FieldList& f) {
    f(FIELDS(ShipPartContainer, StaticRotation, Explosion));
    f("MissileLauncher", missileLauncher);
    f(FIELDS(MachineGun));
}

void PlayerShip::OnCreate() { destructible = Get<velmora::Destructible>(); }

void PlayerShip::Reset() {
    velmora::Destructible::Player = destructible;
    // The events report later changes only, so the values that hold now must be fetched once here.
    OnBoostsUpdated();
    Listen<&PlayerShip::OnShipPropertyUpgraded>(ShipManager::Instance().ShipPropertyUpgraded);
    Listen<&PlayerShip::OnBoostsUpdated>(ShipManager::Instance().ShipBoostChanged);
    Listen<&PlayerShip::OnBoostsUpdated>(BoostManager::Instance().BoostsUpdated);
    Listen<&PlayerShip::OnDied>(destructible->Died);
    Listen<&PlayerShip::OnBeforeLethalDamage>(destructible->BeforeLethalDamage);
}

// From here on PlayerShipHelper::PlayerShip finds no ship.
void PlayerShip::onObjectReleased(engine::Object&) { velmora::Destructible::Player = nullptr; }

// ---- upgrades and boosts ----

void PlayerShip::OnShipPropertyUpgraded(ShipPropertyType type) {
    if (type == ShipPropertyType::MachineGun) UpdateMachineGun();
    if (type == ShipPropertyType::Missile) UpdateMissiles();
    UpdateHull();  // for most players, the hull grows with the other upgrades
}

void PlayerShip::OnBoostsUpdated() {
    UpdateMissiles();
    UpdateHull();
    UpdateMachineGun();
}

void PlayerShip::UpdateHull() {
    destructible->SetMaxHealth(ShipManager::Instance().GetBoostedPropertyValue(ShipPropertyType::Hull));
}

bool PlayerShip::IsDoubled() {
    return BoostManager::Instance().GetRemainingTime(TemporaryBoostType::MGDamage_x2) > 0;
}

void PlayerShip::UpdateMachineGun() {
    // Stored before the early returns. Otherwise, with a missing or locked gun, it would stay true
    // after the boost's end, and OnUpdate would call this method in every frame.
    isDoubled = IsDoubled();
    if (!MachineGun) return;
    const ShipManager& ship = ShipManager::Instance();
    if (!ship.IsShipPropertyUnlocked(ShipPropertyType::MachineGun)) return MachineGun->DeactivateWeapon();

    const BoostManager& boosts = BoostManager::Instance();
    // The base value 1 makes the result a plain factor: 1 means normal speed.
    MachineGun->SetSpeedFactor(CalculateBoostedValue(1, BoostQueryType::MachineGunSpeed));
    MachineGun->SetDPS(ship.GetBoostedPropertyValue(ShipPropertyType::MachineGun));
    MachineGun->SetBoost(boosts.HasTemporaryBoost(BoostQueryType::MachineGunSpeed) ||
                         boosts.HasTemporaryBoost(BoostQueryType::MachineGunDamage));
    MachineGun->SetCritStats(
        CalculateBoostedValue(MachineGun->GetDefaultCritChance(), BoostQueryType::MachineGunCritChance),
        CalculateBoostedValue(MachineGun->GetDefaultCritFactor(), BoostQueryType::MachineGunCritFactor));
    MachineGun->ActivateWeapon();
}

void PlayerShip::UpdateMissiles() {
    if (!missileLauncher) return;
    missileLauncher->SetDamge(ShipManager::Instance().GetBoostedPropertyValue(ShipPropertyType::Missile));
    // Starts from the launcher's base values, not from the last override, so boosts don't pile up
    // when this runs again and again.
    missileLauncher->SetCritStats(
        CalculateBoostedValue(missileLauncher->GetDefaultCritChance(), BoostQueryType::MissileCritChance),
        CalculateBoostedValue(missileLauncher->GetDefaultCritFactor(), BoostQueryType::MissileCritFactor));
    missileLauncher->SetBoostActive(
        BoostManager::Instance().HasTemporaryBoost(BoostQueryType::MissileDamage));
}

// ---- the fight ----

void PlayerShip::ActivateWeapons() {
    if (!MachineGun || !ShipManager::Instance().IsShipPropertyUnlocked(ShipPropertyType::MachineGun)) return;
    // Switches all weapons found under the gun's object, not just the one that MachineGun refers
    // to.
    MachineGun->Owner().ForEachInChildren<Weapon>([](Weapon& gun) { gun.ActivateWeapon(); }, false);
}

void PlayerShip::DeactivatWeapons() {
    if (MachineGun)
        MachineGun->Owner().ForEachInChildren<Weapon>([](Weapon& gun) { gun.DeactivateWeapon(); }, false);
}

void PlayerShip::SetMGWeapon(engine::Object& gun) {
    // Releases the gun attached so far, so the new one must be a different object.
    if (mgWeapon) PooledObjectManager::Instance().ReleaseObject(*mgWeapon);
    mgWeapon = &gun;
    gun.SetParent(&Owner());
}

void PlayerShip::OnUpdate() {
    // Set anew in every frame, so a rotation given to the ship elsewhere doesn't last.
    Owner().SetRotation(StaticRotation);
    if (isDoubled && !IsDoubled()) UpdateMachineGun();  // no event is raised when the boost ends
    // The ship stays with its enemy as long as it can be fought, even when another one comes
    // nearer. This keeps the gun from switching back and forth.
    if (selectedEnemy && CanFight(*selectedEnemy)) return;
    // The ship is at the origin.
    selectedEnemy = EnemyManager::Instance().GetNearestEnemy({0, 0, 0});
    // When no enemy is found, the gun isn't given a new target, and the search is repeated in the
    // next frame.
    if (selectedEnemy && MachineGun) MachineGun->SetTarget(&selectedEnemy->Destructible());
}

bool PlayerShip::CanFight(const Enemy& enemy) {
    // Without a main camera no enemy passes, so OnUpdate searches in each frame.
    const engine::Camera* camera = mainCamera.Main();
    return enemy.IsSelectable() && enemy.IsPlayerTargetable() && camera &&
           util::GameUtil::IsVisible(*camera, enemy.Position());
}

void PlayerShip::OnDied() {
    PooledObjectManager& pools = PooledObjectManager::Instance();
    // The explosion takes over the ship's place and rotation, so it is created before the ship
    // goes back to its pool.
    if (Explosion) pools.GetObject(Explosion, Owner().LocalPosition(), Owner().Rotation());
    pools.ReleaseObject(Owner());
}

}  // namespace velmora
