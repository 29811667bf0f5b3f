#pragma once

// The player's bombs. They differ in what one sees of them; when they hit, and how hard, is authored.

#include "combat/abilities/Bomb.h"
#include "combat/visuals/ParticleList.h"
#include "engine/animation/Animation.h"

namespace velmora {

/// A plane of light sweeps over the field while its blasts go off.
class Bomb_Burst : public Bomb {
public:
    void Fields(engine::FieldList& f) { Bomb::Fields(f), f("BombPlane", BombPlane); }

protected:
    void PlayEffect() override;
    bool IsEffectPlaying() const override;
    void StopEffect() override;

private:
    engine::Ref<engine::Object> BombPlane;
};

/// The same with one blast.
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

/// A cannon out of the deep below the field. Its hits count as laser light.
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
