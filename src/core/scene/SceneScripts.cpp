/*
 * Registers four small scene components and implements those that show an achievement's sprite,
 * scroll a texture and destroy an object by age.
 */
#include <cmath>

#include "core/assets/AssetCache.h"
#include "core/scene/AchievementIconUI.h"
#include "core/scene/AnimationEventReceiver.h"
#include "core/scene/ScrollingTexture.h"
#include "core/scene/SelfDestruct.h"
#include "engine/Platform.h"
#include "engine/World.h"
#include "engine/graphics/Visible.h"
#include "engine/ui/Image.h"

namespace velmora {

REGISTER_COMPONENT(AchievementIconUI);
REGISTER_COMPONENT(AnimationEventReceiver);
REGISTER_COMPONENT(scrollingtexture);
REGISTER_COMPONENT(SelfDestruct);

void AchievementIconUI::SetConfig(const AchievementConfig& achievement) {
    const auto sprite = AssetCache::Instance().LoadSync(achievement.Sprite);
    // If the sprite can't be loaded, the image keeps the one it has.
    if (image && sprite) image->SetSprite(sprite);
}

void scrollingtexture::OnStart() { rend = Get<engine::Visible>(); }

void scrollingtexture::OnUpdate() {
    // Without a Visible on the object there is nothing to scroll.
    if (!rend) return;
    // The texture repeats after each whole height, and a small offset keeps its precision as a float.
    const double heights = std::fmod(engine::TheClock().SinceStart() * scrollSpeed, 1);
    rend->OwnMaterial().SetTextureOffset({0, static_cast<float>(heights)});
}

void SelfDestruct::OnUpdate() {
    if (selfdestruct_in == 0) return;
    // The age is a sum of frame times that starts with the first update, so the object can outlive
    // its limit by part of a frame.
    age += engine::World::Current().FrameTime();
    if (age >= selfdestruct_in) Owner().Destroy();
}

}  // namespace velmora
