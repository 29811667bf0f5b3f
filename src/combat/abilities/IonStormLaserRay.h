#pragma once

// A pulsing beam: on for BeamTime, off for Pause, and so on. Each pulse chooses a target and draws new random
// numbers for critical hits and dodging. A beam that is switched off during a pulse finishes that pulse.

#include "combat/CritStats.h"
#include "combat/lasers/LaserBeam.h"

namespace velmora {

class IonStormLaserRay : public LaserBeam {
public:
    enum class TargetMode {
        Once,      // one target for each pulse
        Retarget,  // another target as soon as the current one is gone
        Static     // no target: always straight ahead
    };

    void Fields(engine::FieldList& f);

    void Activate() { state = State::Active; }
    void Deactivate() { state = BeamActive() ? State::PendingShutdown : State::Inactive; }
    void SetCritStats(double chance, double factor) { crit.Override(chance, factor); }
    void SetDamage(double perSecond) { damage = perSecond; }
    /// Whether the beam is visible and does damage: from the start of a pulse until it has faded out.
    bool BeamActive() const { return isPulse || IsFading(); }

    void OnUpdate() override;
    void Reset() override;
    void onObjectReleased(engine::Object& released) override;

private:
    enum class State { Inactive, Active, PendingShutdown };

    void StartPulse();
    void EndPulse();
    void FindTarget();
    void FollowTarget(float degrees);

    float offset = 0;  // seconds until the first pulse
    float BeamTime = 1;
    float Pause = 1;
    TargetMode Mode = TargetMode::Once;

    CritStats crit;
    CritStats::Hit perSecond{};  // the damage of the current pulse
    double damage = 0;
    DamageContext damageContext;
    float timer = 0;  // seconds until the pulse ends or the next one starts
    bool isPulse = false;
    State state = State::Inactive;
};

}  // namespace velmora
