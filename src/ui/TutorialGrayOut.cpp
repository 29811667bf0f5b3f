/*
 * Fades dark panels in around one control and keeps them in place while it moves. SetObjectId
 * chooses the control and its margins, FadeIn activates the object and starts an easing, and
 * OnUpdate advances that easing after placing the panels. When a fade-out has ended, the object
 * deactivates itself until the next FadeIn.
 */
#include "ui/TutorialGrayOut.h"

#include "core/Phase.h"
#include "engine/World.h"
#include "engine/ui/Canvas.h"
#include "rules/TutorialManager.h"
#include "ui/TutorialAwareUI.h"

using engine::AlphaGroup;

namespace velmora {

REGISTER_COMPONENT(TutorialGrayOut, Phase::Interface);

void TutorialGrayOut::OnCreate() {
    OnlyOne::OnCreate();
    Get<AlphaGroup>()->SetAlpha(0);
    Owner().SetActive(false);
}

void TutorialGrayOut::Reset() {
    Get<AlphaGroup>()->SetAlpha(0);
    PlaceOverTarget();
}

void TutorialGrayOut::SetObjectId(const std::string& id, float topMargin, float leftMargin, float rightMargin,
                                  float bottomMargin) {
    UI_ID = id;
    top = topMargin;
    left = leftMargin;
    right = rightMargin;
    bottom = bottomMargin;
    PlaceOverTarget();
}

void TutorialGrayOut::FadeIn() {
    Owner().SetActive(true);
    Fade(State::FadeIn, 1, 0.8f);
}

void TutorialGrayOut::FadeOut() {
    if (state != State::Off) Fade(State::FadeOut, 0, 0.5f);
}

void TutorialGrayOut::Fade(State next, float alpha, float duration) {
    state = next;
    // The easing starts from the present alpha, so that a fade reversed halfway doesn't jump: at
    // 0.6, FadeOut goes from 0.6 down to 0.
    easing.emplace(Get<AlphaGroup>()->Alpha(), alpha, duration, util::SplineEasing::QuadOut);
}

void TutorialGrayOut::OnUpdate() {
    // Comes before the return below, because the control can move or be covered while no fade
    // runs.
    PlaceOverTarget();
    if (!easing) return;
    easing->Increase(engine::World::Current().FrameTime());
    Get<AlphaGroup>()->SetAlpha(easing->Current());
    if (!easing->EndReached()) return;
    easing.reset();
    state = state == State::FadeIn ? State::On : State::Off;
    if (state == State::Off) Owner().SetActive(false);
}

void TutorialGrayOut::PlaceOverTarget() {
    const auto target = TutorialManager::Instance().GetUIPosition(UI_ID);
    // As long as no element is found for the id, the panels keep their last place and visibility.
    if (!target) return;
    constexpr float outside = 20000;  // canvas units, more than any screen has
    // The control can be covered: a finger that was down when the lesson began may still open a menu.
    Content->Owner().SetActive(!TutorialAwareUI::IsCovered(UI_ID));
    const engine::Rect area = target->OnScreen();
    Content->Owner().SetPosition({area.Center(), 0});
    // The margins are in canvas units, so the size on the screen is converted before they are
    // added to it.
    const engine::vec2 size = area.Size() / engine::Canvas::ScaleFactor();
    Content->SetSize(size);
    // With a width of 100 and side margins of 10, the right panel starts at offset 110 and the
    // left one ends at -110.
    Right->SetOffsets({size.x + right, -bottom}, {outside, top});
    Left->SetOffsets({-outside, -bottom}, {-(size.x + left), top});
    Top->SetOffsets({-outside, size.y + top}, {outside, outside});
    Bottom->SetOffsets({-outside, -outside}, {outside, -(size.y + bottom)});
    Center->SetOffsets({-left, -bottom}, {right, top});
}

}  // namespace velmora
