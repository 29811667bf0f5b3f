/*
 * Connects the effect calls of Bomb to animations, a plane and particles. Bomb asks
 * IsEffectPlaying in its updates and can't end while the answer is true, so an effect that loops
 * would keep its bomb alive.
 */
#include "combat/abilities/Bombs.h"

#include "core/Phase.h"

namespace velmora {

REGISTER_COMPONENT(Bomb_Bomb, Phase::Ships);
REGISTER_COMPONENT(Bomb_Burst, Phase::Ships);
REGISTER_COMPONENT(Bomb_NovaPulse, Phase::Ships);
REGISTER_COMPONENT(Bomb_Apocalypse, Phase::Ships);

void Bomb_Burst::PlayEffect() {
    if (BombPlane) BombPlane->SetActive(true);
    if (auto* animation = Get<engine::Animation>()) animation->Play();
}

bool Bomb_Burst::IsEffectPlaying() const {
    const auto* animation = Get<engine::Animation>();
    // Without an animation the effect counts as over, and the bomb waits only for its blasts and
    // its queue.
    return animation && animation->IsPlaying();
}

void Bomb_Burst::StopEffect() {
    if (BombPlane) BombPlane->SetActive(false);
}

void Bomb_Apocalypse::Fields(engine::FieldList& f) {
    Bomb::Fields(f);
    f("Particles", particles.all);
    f(FIELDS(Animation));
}

void Bomb_Apocalypse::PlayEffect() {
    Owner().SetPosition({0, -5, 0});
    if (Animation) Animation->Play();
    particles.Play();
}

void Bomb_Apocalypse::StopEffect() {
    if (Animation) Animation->Stop();
    particles.StopAndClear();
}

}  // namespace velmora
