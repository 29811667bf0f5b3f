#pragma once

// A beam that pulses: lit for a while, dark for a while, and so on. Each pulse takes aim anew and throws its
// own dice. One that is lit when it is switched off shines to the end of its pulse.

#include "combat/CritStats.h"
#include "combat/lasers/LaserBeam.h"

namespace velmora {

class IonStormLaserRay : public LaserBeam {
public:
    enum class TargetMode {
        Once,      // one target for each pulse
        Retarget,  // the next one as soon as it is gone
        Static     // always ahead
    };

    void Fields(engine::FieldList& f);

    void Activate() { state = State::Active; }
    void Deactivate() { state = beamActive ? State::PendingShutdown : State::Inactive; }
    void SetCritStats(double chance, double factor) { crit.Override(chance, factor); }
    void SetDamage(double perSecond) { damage = perSecond; }
    /// Shines and burns, from the start of a pulse until it has faded.
    bool BeamActive() const { return beamActive; }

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
    CritStats::Hit perSecond{};  // what this pulse does
    double damage = 0;
    DamageContext damageContext;
    float timer = 0;  // until the pulse ends or the next one starts
    bool isPulse = false;
    bool beamActive = false;
    State state = State::Inactive;
};

}  // namespace velmora
