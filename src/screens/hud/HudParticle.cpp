/*
 * Flies an icon to its target in the HUD, first at its start speed, then drawn more and more to
 * the target. SetType and Arrived belong together, one push and one pop for each flight, so Move
 * must not be called again once it has returned true.
 */
#include "screens/hud/HudParticle.h"

#include <algorithm>

#include "engine/Platform.h"
#include "screens/hud/HudPositionManager.h"

using engine::vec3;

namespace velmora::ui {

REGISTER_COMPONENT(HudParticle);

void HudParticle::Reset() {
    timeElapsed = 0;
    updateCounter = 0;
    SetIcon(nullptr);
}

void HudParticle::SetType(HudPositionType type, engine::Object& layer) {
    targetType = type;
    HudPositionManager::Instance().PushToTop(type, layer);
}

void HudParticle::SetSpeed(const vec3& startSpeed, float pull, float initTime, float fadeTime) {
    speed = startSpeed;
    gravity = pull;
    initDuration = initTime;
    fadeDuration = fadeTime;
    rnd = 1 + (ScaleVariation - 1) * engine::TheRandom().Float();
}

bool HudParticle::Move(float seconds) {
    constexpr int shortestFlight = 4;  // frames, even if the icon starts at its target
    ++updateCounter;
    const HudPositionHelper* target = HudPositionManager::Instance().Find(targetType);
    if (!target) return Arrived();
    timeElapsed += seconds;

    const vec3 way = target->ArrivalPoint() - Owner().Position();
    const float distance = glm::length(way);
    // At distance 0 there is no direction, and the division would give NaN.
    const vec3 pull = distance > 0 ? way / distance * gravity * seconds : vec3(0);
    // Both durations count from the start, and fadeDuration has to be the larger: with 0.2 and
    // 0.6, a time of 0.4 gives 0.5, an even mix.
    const float turned = std::clamp((timeElapsed - initDuration) / (fadeDuration - initDuration), 0.0f, 1.0f);
    const vec3 step = glm::mix(speed * seconds, pull, turned);

    const float size = (initDuration > 0 ? std::min(1.0f, timeElapsed / initDuration) : 1) * rnd;
    Owner().SetLocalScale({size, size, 1});
    if (CanvasGroup) CanvasGroup->SetAlpha(std::min(size, 1.0f));

    // A step that would reach or pass the target counts as arrival.
    if (glm::length(step) >= distance && updateCounter >= shortestFlight) return Arrived();
    Owner().SetPosition(Owner().Position() + step);
    return false;
}

bool HudParticle::Arrived() {
    HudPositionManager::Instance().PopFromTop(targetType, true);
    return true;
}

}  // namespace velmora::ui
