/*
 * Fades a set of planes in and out through a single easing, whose value OnUpdate writes as alpha
 * into the material of each plane. FadeIn enables the planes before the easing starts, and FadeOut
 * disables them when it has ended. The first object of each Type registers itself on creation, and
 * the static getters hand it out.
 */
#include "combat/visuals/Hyperspeed.h"

#include "core/time/TimeManager.h"
#include "engine/audio/AudioSource.h"

namespace velmora {

using engine::Callback;
using util::SplineEasing;

REGISTER_COMPONENT(Hyperspeed);

// The first object of a type keeps the slot; a later one destroys itself without touching it.
void Hyperspeed::OnCreate() {
    Owner().SetRotation(engine::FromEuler(RotationPerspective));
    if (Instance(Type)) return Owner().Destroy();
    Instance(Type) = this;
}

void Hyperspeed::OnStart() {
    if (alphaEasing.IsMoving()) return;  // a fade was started before
    SetAlpha(0);
    ShowPlanes(false);
}

void Hyperspeed::FadeIn(bool fastMode, Callback<> callback) {
    constexpr float kApart = 2;  // seconds between sounds: in hyper drive, a sector takes one second
    if (auto* sound = Get<engine::AudioSource>()) sound->PlayOneOf({sound->Clip}, kApart);
    ShowPlanes(true);
    active = true;
    // A FadeIn that replaces a FadeOut at alpha 0.4 goes on from 0.4 instead of jumping to 0.
    BeginWith(0);
    alphaEasing.To(1, GetFadeSpeed(fastMode), SplineEasing::ExpoIn, std::move(callback));
}

void Hyperspeed::FadeOut(bool fastMode, Callback<> callback) {
    BeginWith(1);
    alphaEasing.To(0, GetFadeSpeed(fastMode), SplineEasing::ExpoOut, Callback<>::Do(this, [=, this] {
                       ShowPlanes(false);
                       callback();
                       active = alphaEasing.IsMoving();  // the callback may have started another fade
                   }));
}

void Hyperspeed::Wait(float duration, Callback<> callback) {
    BeginWith(1);
    // Easing from a value to itself changes nothing on screen; the easing only serves as a timer.
    alphaEasing.To(alphaEasing.Value(), duration, SplineEasing::Linear, std::move(callback));
}

void Hyperspeed::KillTransition() {
    alphaEasing.Set(0);
    ShowPlanes(false);
    active = false;
}

void Hyperspeed::OnUpdate() {
    alphaEasing.Move(TimeManager::DeltaTime(), [this](float alpha) { SetAlpha(alpha); });
}

void Hyperspeed::ShowPlanes(bool shown) {
    for (const auto& plane : Planes)
        if (plane) plane->SetEnabled(shown);
}

void Hyperspeed::SetAlpha(float alpha) {
    static const int shaderAlphaId = engine::ShaderValueId("_Alpha");
    for (const auto& plane : Planes)
        if (plane) plane->OwnMaterial().SetValue(shaderAlphaId, alpha);
}

}  // namespace velmora
