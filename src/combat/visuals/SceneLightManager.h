#pragma once

// Each fight has three lamps: one for the player, one for the enemies, one for everything around them. The
// level's background gives them its colours and finds them here.

#include <array>

#include "core/config/level/LevelBackgroundConfig.h"
#include "engine/graphics/Light.h"
#include "rules/Manager.h"

namespace velmora {

/// Stands beside a light and says which of the three it is.
class SceneLightReference : public engine::Component {
public:
    void Fields(engine::FieldList& f) { f("Type", Type); }

    SceneLightType Type = SceneLightType::PlayerLight;
    engine::Light* Light() const { return light.Get(); }

    void OnCreate() override;
    void OnDestroy() override;

private:
    engine::Ref<engine::Light> light;
};

class SceneLightManager : public Manager<SceneLightManager> {
public:
    /// The first one of each type counts.
    void RegisterLight(SceneLightReference& reference);
    void UnregisterLight(const SceneLightReference& reference);
    /// None when the scene has no such light.
    engine::Light* GetLight(SceneLightType type) const;

private:
    std::array<engine::Ref<SceneLightReference>, 3> lights;  // by type
};

}  // namespace velmora
