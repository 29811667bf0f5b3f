#pragma once

// Finds the three lights of a fight: one for the player, one for the enemies, one for everything around them.
// LevelBackgroundManager sets their colours to those of the background.

#include <array>

#include "core/config/level/LevelBackgroundConfig.h"
#include "engine/graphics/Light.h"
#include "rules/Manager.h"

namespace velmora {

/// A component on a light's object that says which of the three lights it is.
class SceneLightReference : public engine::Component {
public:
    void Fields(engine::FieldList& f) { f(FIELDS(Type)); }

    SceneLightType Type = SceneLightType::PlayerLight;
    engine::Light* Light() const { return light.Get(); }

    void OnCreate() override;
    void OnDestroy() override;

private:
    engine::Ref<engine::Light> light;
};

class SceneLightManager : public Manager<SceneLightManager> {
public:
    /// Only the first light of each type is used.
    void RegisterLight(SceneLightReference& reference);
    void UnregisterLight(const SceneLightReference& reference);
    /// Null when the scene has no such light.
    engine::Light* GetLight(SceneLightType type) const;

private:
    std::array<engine::Ref<SceneLightReference>, 3> lights;  // by type
};

}  // namespace velmora
