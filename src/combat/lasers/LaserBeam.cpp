/*
 * Keeps a beam's light and its target for the classes built on it. A fade moves one brightness,
 * from which ShowLight derives width and colour; the derived class must call AdvanceLight each
 * frame and learns from it when a fade ends.
 */
#include "combat/lasers/LaserBeam.h"

#include "engine/audio/AudioSource.h"

namespace velmora {

void LaserBeam::Reset() {
    brightness.Set(0);
    ShowLight();
}

void LaserBeam::SetTarget(Destructible* newTarget) {
    const auto onReleased = engine::Callback<Destructible&>::Of<&LaserBeam::OnTargetReleased>(this);
    // Unsubscribes first, so that setting the same target again leaves one subscription.
    if (target) target->ObjectReleased -= onReleased;
    target = newTarget;
    if (target) target->ObjectReleased += onReleased;
}

void LaserBeam::OnTargetReleased(Destructible&) { SetTarget(nullptr); }

void LaserBeam::FadeIn() {
    brightness.To(1, kFadeTime, util::SplineEasing::CubicOut);
    if (auto* sound = Get<engine::AudioSource>()) sound->PlayOneShot(sound->Clip);
}

void LaserBeam::ShowLight() {
    if (!line) return;
    const float now = brightness.Value();
    line->SetWidth(width * now, width * now);
    line->SetColor(engine::vec4(now), engine::vec4(now));
}

bool LaserBeam::AdvanceLight(float seconds) {
    if (line) {
        engine::Material& light = line->OwnMaterial();
        // Keeps the offset from 0 up to 1: 0.9 moved by 0.3 becomes 0.2.
        light.SetTextureOffset(glm::fract(light.TextureOffset + Speed * seconds));
    }
    if (!brightness.IsMoving()) return false;
    brightness.Move(seconds);
    ShowLight();
    return !brightness.IsMoving();
}

void LaserBeam::Aim(const engine::vec3& from, const engine::vec3& at, float degrees) {
    Owner().SetRotation(engine::RotateTowards(Owner().Rotation(), engine::LookRotation(at - from), degrees));
}

}  // namespace velmora
