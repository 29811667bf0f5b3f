/*
 * Five small components act anew at each update. Confetti computes each piece's place from the
 * elapsed time and the child's index, so it keeps no state per piece.
 */
#include "ui/Decorations.h"

#include <cmath>
#include <glm/gtc/constants.hpp>

#include "core/Phase.h"
#include "core/pools/PooledObjectManager.h"
#include "core/time/TimeManager.h"

namespace velmora {

REGISTER_COMPONENT(RotatingUI, Phase::Interface);
REGISTER_COMPONENT(ParallaxScroller, Phase::Interface);
REGISTER_COMPONENT(Confetti, Phase::Interface);
REGISTER_COMPONENT(SelfReleasingAnimation, Phase::Interface);
REGISTER_COMPONENT(ImageReference, Phase::Interface);

void RotatingUI::OnUpdate() {
    const float time = UseTimeManager ? TimeManager::DeltaTime() : engine::World::Current().FrameTime();
    // Skips frames in which no time passes. Normalizing keeps rounding errors from building up in
    // the quaternion over many frames.
    if (time > 0)
        Owner().SetLocalRotation(
            glm::normalize(Owner().LocalRotation() * engine::FromEuler(Rotation * time)));
}

void ParallaxScroller::OnUpdate() {
    if (!Reference) return;
    const engine::vec3 leader = Reference->Position();
    Owner().SetPosition({leader.x, leader.y * Factor, leader.z});
}

void Confetti::OnUpdate() {
    elapsed += engine::World::Current().FrameTime();
    const engine::vec2 room = engine::Rectangle::Of(Owner()).Size();
    for (size_t i = 0; i < Owner().Children().size(); ++i) {
        engine::Object& piece = *Owner().Children()[i];
        // The fractions of these multiples are spread evenly, so that no two pieces fall side by side.
        const float number = static_cast<float>(i);
        const float column = glm::fract(0.618f * number), head = glm::fract(0.755f * number);
        // Piece 1 has column 0.618 and head 0.755: with Seconds at 5 it falls in 5 * 1.047, about
        // 5.2 seconds, and starts three quarters down.
        const float way = head + elapsed / (Seconds * (0.8f + 0.4f * column));
        const float swing = 2 * glm::pi<float>() * (way * 2 + column);
        // The fraction wraps a piece from the lower edge to the upper: a way of 1.25 puts it a
        // quarter down again.
        engine::Rectangle::Of(piece).SetAnchoredPosition(
            {room.x * (column - 0.5f) + 40 * std::sin(swing), room.y * (0.5f - glm::fract(way))});
        piece.SetLocalRotation(engine::FromEuler({0, 0, 40 * std::sin(swing * 0.7f)}));
        // The cosine shrinks the height to nothing and on to negative values, so the flat piece
        // seems to tumble.
        piece.SetLocalScale({1, std::cos(swing * 1.5f), 1});
    }
}

void SelfReleasingAnimation::OnUpdate() {
    const auto* animation = Get<engine::Animation>();
    // An object without an animation is released at its first update.
    if (!animation || !animation->IsPlaying()) PooledObjectManager::Instance().ReleaseObject(Owner());
}

void ImageReference::OnUpdate() {
    if (Reference) Get<engine::Image>()->SetSprite(Reference->GetSprite());
}

}  // namespace velmora
