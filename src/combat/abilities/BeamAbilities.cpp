/*
 * Takes a set of beams through three states. Begin activates the rays and starts the time,
 * OnUpdate deactivates them when it has run out, and End follows once no ray has an active beam.
 * The subclasses set damage, position or rotation around this and call the base class from their
 * overrides.
 */
#include "combat/abilities/BeamAbilities.h"

#include <algorithm>

#include "core/Phase.h"
#include "rules/BoostHelper.h"

namespace velmora {

REGISTER_COMPONENT(Laser_1, Phase::Ships);
REGISTER_COMPONENT(Laser_Rotating, Phase::Ships);
REGISTER_COMPONENT(Laser_IonStorm, Phase::Ships);

void BeamAbility::Begin() {
    state = State::Active;
    timeLeft = Duration;
    for (const auto& ray : rays) ray->Activate();
}

void BeamAbility::OnUpdate() {
    if (state == State::Active) {
        timeLeft -= TimeManager::DeltaTime(Clock());
        if (timeLeft > 0) return;
        // There is no return after this block: the check below runs in the same frame, so rays
        // that stop at once don't delay the end.
        state = State::PendingShutDown;
        for (const auto& ray : rays) ray->Deactivate();
    }
    if (state != State::PendingShutDown) return;
    if (std::ranges::any_of(rays, [](const auto& ray) { return ray->BeamActive(); })) return;
    state = State::Disabled;
    End();
}

// ---- Laser_1 and Laser_Rotating ----

void Laser_1::Fields(engine::FieldList& f) {
    f("LaserRays", rays);
    f(FIELDS(Duration, DamageFactor));
}

void Laser_1::SetAbilityValue(double value) {
    for (const auto& ray : rays) ray->SetDamage(DamageFactor * value);
}

void Laser_1::Begin() {
    AttachToShip();
    BeamAbility::Begin();
}

void Laser_Rotating::Reset() {
    Laser_1::Reset();
    rotationTimer = 0;
}

void Laser_Rotating::OnUpdate() {
    rotationTimer += TimeManager::DeltaTime();
    // Computed from the total time instead of adding a step to the last rotation: at 90 degrees a
    // second, 2 seconds give 180 degrees.
    Owner().SetRotation(engine::FromEuler({0, rotationTimer * RotationSpeed, 0}));
    Laser_1::OnUpdate();
}

// ---- Laser_IonStorm ----

void Laser_IonStorm::Fields(engine::FieldList& f) {
    Ability::Fields(f);
    f("lasers", rays);
    f(FIELDS(DPSFactor, Duration));
}

double Laser_IonStorm::GetFinalAbilityValue(double value) const {
    return BoostHelper::CalculateBoostedValue(DPSFactor * value, BoostQueryType::IonStormDamage);
}

void Laser_IonStorm::SetAbilityValue(double value) {
    for (const auto& ray : rays) ray->SetDamage(GetFinalAbilityValue(value));
}

void Laser_IonStorm::SetCritStats(double chance, double factor) {
    Ability::SetCritStats(chance, factor);
    // The rays do their own hits, so they need the values too. They are read back from crit, which
    // is why the base class has to store them first.
    for (const auto& ray : rays) ray->SetCritStats(crit.Chance(), crit.Factor());
}

}  // namespace velmora
