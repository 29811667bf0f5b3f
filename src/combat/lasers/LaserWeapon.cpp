/*
 * Takes one pooled beam for each laser point when the gun is created and makes it a child of that
 * point, so the beams move with the gun. SetDPS and SetDamage store the damage of a single beam,
 * and each activation rolls the critical hits from that stored value. The firing script decides
 * when the beams turn to a target and when they burn.
 */
#include "combat/lasers/LaserWeapon.h"

#include "combat/commands/LaserBeamCmd.h"
#include "combat/enemies/EnemyManager.h"
#include "core/Phase.h"
#include "core/pools/PooledObjectManager.h"
#include "script/commands/WaitCmd.h"

using velmora::statemachine::LaserBeamCmd;

namespace velmora {

REGISTER_COMPONENT(LaserWeapon, Phase::Ships);

void LaserWeapon::Fields(engine::FieldList& f) {
    Weapon::Fields(f);
    f.Required(FIELDS(Laser));
    f(FIELDS(LaserPoints, TargetPoint, Width, Commands));
}

void LaserWeapon::Check(std::vector<std::string>& complaints) const {
    if (LaserPoints.empty()) complaints.push_back("\"LaserPoints\" must name where the beams begin");
}

void LaserWeapon::OnCreate() {
    for (const auto& point : LaserPoints) {
        // A null point gets no beam, so \"lasers\" can be shorter than LaserPoints. SetDPS divides
        // by the beams that really exist.
        auto* laser = point ? PooledObjectManager::Instance().GetObject<LaserRay>(Laser) : nullptr;
        if (!laser) continue;
        laser->Owner().SetParent(point.Get());
        laser->Owner().SetLocalPosition({0, 0, 0});
        laser->Owner().SetLocalRotation({1, 0, 0, 0});
        laser->SetTargetMode(LaserRay::TargetMode::Follow);
        laser->SetWidth(Width);
        laser->UseTargetPoint(TargetPoint.Get());
        lasers.emplace_back(laser);
    }
}

void LaserWeapon::ActivateBeam() {
    for (const auto& laser : lasers) {
        if (!laser) continue;
        // Rolls from the stored damage and not from the beam's last value, so critical hits don't
        // pile up over several activations.
        const CritStats::Hit hit = crit.Roll(damage);
        laser->SetDamage(hit.damage, hit.isCrit);
        laser->Activate();
    }
}

void LaserWeapon::DeactivateBeam() {
    for (const auto& laser : lasers)
        if (laser) laser->Deactivate();
}

void LaserWeapon::Retarget() {
    // Without an enemy the beams still get their target type, but TurnTo isn't called and they
    // keep the target they had.
    Enemy* enemy = TargetsPlayer() ? nullptr : EnemyManager::Instance().GetEnemyWithMostHealth();
    Destructible* target = enemy ? &enemy->Destructible() : nullptr;
    if (TargetsPlayer()) target = Destructible::Player.Get();
    for (const auto& laser : lasers) {
        if (!laser) continue;
        laser->SetTargetType(TargetsPlayer() ? LaserRay::LaserTargetType::Player
                                             : LaserRay::LaserTargetType::Enemy);
        if (target) laser->TurnTo(*target);
    }
}

Destructible* LaserWeapon::GetTarget() const {
    for (const auto& laser : lasers)
        if (laser && laser->Target()) return laser->Target();
    return nullptr;
}

void LaserWeapon::SetDamage(double perSecond) {
    damage = perSecond;
    for (const auto& laser : lasers)
        if (laser) laser->SetDamage(damage, false);
}

void LaserWeapon::SetDPS(double dps) {
    // The beams are created in OnCreate. Before that there is nothing to divide by, and the damage
    // stays as it is.
    if (lasers.empty()) return;
    const float burning = BurningSeconds();
    // Raises the damage to make up for the pauses. If the script takes 3.5 seconds and burns for
    // 2, the factor is 1.75; a DPS of 100 with two beams then gives each 87.5. Together they do
    // 350 in 2 seconds, which is 100 a second over the whole 3.5.
    const double factor = burning > 0 ? SecondsOf(Commands) / burning : 1;
    SetDamage(factor * dps / static_cast<double>(lasers.size()));
}

float LaserWeapon::BurningSeconds() const {
    float seconds = 0;
    bool burns = false;
    for (const auto& command : Commands.Commands) {
        if (const auto* beam = dynamic_cast<const LaserBeamCmd*>(command.get())) {
            // Retarget doesn't switch anything, so a wait after it counts as the wait before it
            // did.
            if (beam->ActionType != LaserBeamCmd::LaserBeamCmdType::Retarget)
                burns = beam->ActionType == LaserBeamCmd::LaserBeamCmdType::Activate;
        } else if (const auto* wait = dynamic_cast<const statemachine::WaitCmd*>(command.get())) {
            if (burns) seconds += wait->Duration;
        }
    }
    return seconds;
}

void LaserWeapon::DeactivateWeapon() {
    // The script stops first, so that it can't switch the beams on again.
    StopFiring();
    DeactivateBeam();
}

void LaserWeapon::onObjectReleased(engine::Object& released) {
    Weapon::onObjectReleased(released);
    StopFiring();
}

}  // namespace velmora
