/*
 * Compares the player's test group with the one in ABGroup, and starts the animation anew whenever
 * it has stopped and the player is meant.
 */
#include "ui/GroupAware.h"

#include "core/Phase.h"
#include "engine/Log.h"
#include "engine/animation/Animation.h"
#include "rules/GameContext.h"

namespace velmora {

REGISTER_COMPONENT(ABGroupAwareUI, Phase::Interface);
REGISTER_COMPONENT(ABGroupAwareAnimation, Phase::Interface);

// Not flips the result: group "A" against ABGroup "B" gives false != true, so true.
bool ABGroupAware::IsMeant() const { return (GameContext::Instance().ABGroup() == ABGroup) != Not; }

void ABGroupAwareAnimation::OnCreate() {
    if (!Get<engine::Animation>()) engine::LogError("ABGroupAwareAnimation: No Animation Component found!");
}

void ABGroupAwareAnimation::OnUpdate() {
    auto* animation = Get<engine::Animation>();
    if (animation && !animation->IsPlaying() && IsMeant()) animation->Play();
}

}  // namespace velmora
