#pragma once

// The player's bombs. The classes differ in their visual effects; the templates set the times and the
// strength of the hits.

#include "combat/abilities/Bomb.h"
#include "combat/visuals/ParticleList.h"
#include "engine/animation/Animation.h"

namespace velmora {

/// A plane of light sweeps over the field while its blasts go off.
class Bomb_Burst : public Bomb {
public:
    void Fields(engine::FieldList& f) { Bomb::Fields(f), f(FIELDS(BombPlane)); }

protected:
    void PlayEffect() override;
    bool IsEffectPlaying() const override;
    void StopEffect() override;

private:
    engine::Ref<engine::Object> BombPlane;
};

/// The same effect; its template has only one blast.
class Bomb_Bomb : public Bomb_Burst {};

/// Pulses of light leave the middle of the field.
class Bomb_NovaPulse : public Bomb {
public:
    void Fields(engine::FieldList& f) { Bomb::Fields(f), f("Particles", particles.all); }

protected:
    void PlayEffect() override { particles.Play(); }
    bool IsEffectPlaying() const override { return particles.IsPlaying(); }
    void StopEffect() override { particles.StopAndClear(); }

private:
    ParticleList particles;
};

/// A cannon that rises from below the field. Its damage counts as laser damage.
class Bomb_Apocalypse : public Bomb {
public:
    void Fields(engine::FieldList& f);

protected:
    WeaponType DamageType() const override { return WeaponType::Laser; }
    void PlayEffect() override;
    bool IsEffectPlaying() const override { return particles.IsPlaying(); }
    void StopEffect() override;

private:
    ParticleList particles;
    engine::Ref<engine::Animation> Animation;
};

}  // namespace velmora
