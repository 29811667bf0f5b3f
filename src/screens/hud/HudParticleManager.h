#pragma once

// Lets rewards fly to the instruments that count them: a burst of icons from where the player won them.
// Stands on the icon layer, above all menus.

#include <vector>

#include "core/scene/CachedCamera.h"
#include "core/scene/OnlyOne.h"
#include "level/LevelHud.h"
#include "screens/hud/HudParticle.h"

namespace velmora::ui {

class HudParticleManager : public OnlyOne<HudParticleManager, engine::Component, FlyingIcons> {
public:
    /// From a pixel. The sprite takes the place of the icon's own; the callback hears of each icon that
    /// arrives. How many that are isn't certain: a slow frame lets more go, and none flies to what isn't
    /// there.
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
