/*
 * Runs the gift box as a small state machine. An action checks the current state, plays its
 * animations and particles, and enters a passing state such as Opening. OnUpdate watches the
 * animations of that state and moves on to Opened or Closed when they have ended. These changes go
 * through SetState, which informs the listeners, while Reset and SetOpen set the state directly.
 */
#include "combat/visuals/ChristmasBox3D.h"

#include <algorithm>

#include "core/Phase.h"

namespace velmora {

REGISTER_COMPONENT(ChristmasBox3D, Phase::Interface);

using enum ChristmasBox3D::BoxState;

namespace {

void Play(const ChristmasBox3D::Animations& animations, const ChristmasBox3D::Particles& particles) {
    for (const auto& animation : animations)
        if (animation.Object) animation.Object->Play(animation.Clip);
    for (const auto& fountain : particles)
        if (fountain.Object) fountain.State ? fountain.Object->Play() : fountain.Object->Stop();
}

void ShowStart(const ChristmasBox3D::Animations& animations) {
    // Shows the pose at the clip's beginning without playing it.
    for (const auto& animation : animations)
        if (animation.Object) animation.Object->Sample(animation.Clip, 0);
}

bool ArePlaying(const ChristmasBox3D::Animations& animations) {
    // An empty list counts as finished, so a box without opening animations is Opened at the next
    // update.
    return std::ranges::any_of(
        animations, [](const auto& animation) { return animation.Object && animation.Object->IsPlaying(); });
}

}  // namespace

void ChristmasBox3D::Fields(engine::FieldList& f) {
    AnimatedObjectWithCamera::Fields(f);
    f(FIELDS(Price, PriceShadow, ResetAnimations, ResetParticles, OpeningAnimations, OpeningParticles,
             ReopenAnimations, ReopenParticles, OpenedParticles, ClosingAnimations, ClosingParticles,
             WobbleAnimations, WobbleParticles, OpeningSound, WobbleSound, UnlockedAnimations,
             UnlockedParticles));
}

void ChristmasBox3D::Reset() {
    ShowLabel(true);
    ShowStart(ResetAnimations);
    // The State flag plays no part here: all the listed systems are stopped and emptied.
    for (const ParticleData& fountain : ResetParticles) {
        if (!fountain.Object) continue;
        fountain.Object->Stop();
        fountain.Object->Clear();
    }
    state = Closed;
}

void ChristmasBox3D::SetOpen() {
    // The closing animation begins with the open box, so its first pose serves as the open one.
    ShowStart(ClosingAnimations);
    Play({}, OpenedParticles);
    state = Opened;
}

void ChristmasBox3D::SetPrice(std::string_view text) {
    for (const auto& label : {Price, PriceShadow})
        if (label) label->SetText(text);
}

void ChristmasBox3D::ShowLabel(bool on) {
    for (const auto& label : {Price, PriceShadow})
        if (label) label->Owner().SetActive(on);
}

void ChristmasBox3D::Sound(const std::shared_ptr<engine::AudioClip>& clip) {
    auto* source = Get<engine::AudioSource>();
    if (source && clip) source->PlayOneShot(clip);
}

void ChristmasBox3D::MarkUnlocked() {
    if (state == Closed) Play(UnlockedAnimations, UnlockedParticles);
}

void ChristmasBox3D::Open() {
    if (state != Closed) return;
    Play(OpeningAnimations, OpeningParticles);
    Sound(OpeningSound);
    // Comes after Play, so that listeners and OnUpdate find the animations already started.
    SetState(Opening);
}

void ChristmasBox3D::Reopen() {
    // Needs no state of its own, so it can be called again while the animations still run.
    if (state == Opened) Play(ReopenAnimations, ReopenParticles);
}

void ChristmasBox3D::Close() {
    if (state != Opened) return;
    Play(ClosingAnimations, ClosingParticles);
    SetState(Closing);
}

void ChristmasBox3D::Wobble() {
    // Wobbling is a separate state, so until it ends the box can neither be opened nor start to
    // wobble again.
    if (state != Closed) return;
    Play(WobbleAnimations, WobbleParticles);
    Sound(WobbleSound);
    SetState(Wobbling);
}

void ChristmasBox3D::OnUpdate() {
    // Returns after one change. If a listener calls Close at Opened, the new state is first
    // checked in the next frame.
    if (state == Opening && !ArePlaying(OpeningAnimations)) return SetState(Opened);
    if (state == Closing && !ArePlaying(ClosingAnimations)) return SetState(Closed);
    if (state == Wobbling && !ArePlaying(WobbleAnimations)) SetState(Closed);
}

void ChristmasBox3D::SetState(BoxState next) {
    // Stored before the event is raised, so a listener can call the next action, such as Close, at
    // once.
    state = next;
    StateChanged(next);
}

}  // namespace velmora
