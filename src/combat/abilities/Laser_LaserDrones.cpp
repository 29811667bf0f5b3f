/*
 * Flies drones in on a common carrier, keeps them turning and replaces them with explosions at the
 * end. Begin restarts the clock and the glide, and OnUpdate applies both to RotationTransform
 * instead of moving the drones one by one. Damage and critical stats are handed on to each drone's
 * own laser.
 */
#include "combat/abilities/Laser_LaserDrones.h"

#include "core/Phase.h"
#include "core/pools/PooledObjectManager.h"
#include "core/time/TimeManager.h"
#include "engine/Platform.h"
#include "rules/BoostHelper.h"

namespace velmora {

REGISTER_COMPONENT(Laser_LaserDrones, Phase::Ships);

void Laser_LaserDrones::Fields(engine::FieldList& f) {
    Ability::Fields(f);
    f.Required(FIELDS(RotationTransform));
    f(FIELDS(DPSFactor, LifeTime, RotationSpeed, Drones, Explosions));
}

void Laser_LaserDrones::Check(std::vector<std::string>& complaints) const {
    if (Explosions.empty()) complaints.push_back("\"Explosions\" must name how the drones end");
}

double Laser_LaserDrones::GetFinalAbilityValue(double value) const {
    return BoostHelper::CalculateBoostedValue(DPSFactor * value, BoostQueryType::LaserAbilityDamage);
}

void Laser_LaserDrones::SetAbilityValue(double value) {
    for (const auto& drone : Drones) drone->SetDPS(GetFinalAbilityValue(value));
}

// The base class goes first, because the drones receive what crit reports and not the arguments
// themselves.
void Laser_LaserDrones::SetCritStats(double chance, double factor) {
    Ability::SetCritStats(chance, factor);
    for (const auto& drone : Drones) drone->SetCritStats(crit.Chance(), crit.Factor());
}

void Laser_LaserDrones::Begin() {
    timeElapsed = 0;
    // Glides from 20 units behind to 8 in front; BackOut shoots a little past the 8 before it
    // settles.
    distance.Set(-20);
    distance.To(8, 2, util::SplineEasing::BackOut);
    for (const auto& drone : Drones) drone->Activate();
}

void Laser_LaserDrones::OnUpdate() {
    const float seconds = TimeManager::DeltaTime();
    timeElapsed += seconds;
    distance.Move(seconds);
    RotationTransform->SetLocalPosition({0, 0, distance.Value()});
    // The angle follows from the total time, not from steps added up: at 45 degrees a second, 2
    // seconds give 90 degrees.
    RotationTransform->SetRotation(engine::FromEuler({0, 0, timeElapsed * RotationSpeed}));
    if (timeElapsed >= LifeTime && IsAwaited()) BlowUp();
}

// Each drone draws its own explosion, placed where the drone is before End is called. With no
// Explosions the ability still ends.
void Laser_LaserDrones::BlowUp() {
    if (!Explosions.empty())
        for (const auto& drone : Drones)
            PooledObjectManager::Instance().GetObject(engine::TheRandom().OneOf(Explosions),
                                                      drone->Owner().Position());
    End();
}

}  // namespace velmora
