#pragma once

// Lets reward icons fly in a burst from where the player won them to the HUD element that counts them. Must
// be a component of the icons' layer, which lies above all menus.

#include <vector>

#include "core/scene/CachedCamera.h"
#include "core/scene/OnlyOne.h"
#include "level/LevelHud.h"
#include "screens/hud/HudParticle.h"

namespace velmora::ui {

class HudParticleManager : public OnlyOne<HudParticleManager, engine::Component, FlyingIcons> {
public:
    /// Starts at a screen position in pixels. `sprite` replaces the icon's own picture. `callback` is called
    /// for each icon that arrives: that can be more than `count` after a slow frame, and none if the target
    /// isn't visible.
    void SpawnParticles(const std::shared_ptr<engine::Template>& icon, const engine::vec3& pixel, int count,
                        HudPositionType target, std::shared_ptr<engine::Sprite> sprite,
                        engine::Callback<> callback);
    void SpawnParticles(const std::shared_ptr<engine::Template>& icon, const engine::vec3& place, int count,
                        HudPositionType target) override;

    void OnUpdate() override;

private:
    struct SpawnInfo {
        std::shared_ptr<engine::Template> Icon;
        engine::vec3 Position;
        int Count;
        HudPositionType Target;
        std::shared_ptr<engine::Sprite> Sprite;
        engine::Callback<> callback;
        float gravityFadeDuration;
        float lastSpawn = 0, timeElapsed = 0;
        int SpawnedCount = 0;
    };
    static int Due(SpawnInfo& burst, float seconds);
    void Emit(const SpawnInfo& burst);
    static engine::vec3 StartDirection(const SpawnInfo& burst);

    std::vector<SpawnInfo> scheduledSpawn;
    std::vector<engine::Ref<HudParticle>> particles;
    util::CachedCamera cachedCamera;
};

}  // namespace velmora::ui
