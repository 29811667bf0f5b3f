#pragma once

// How space looks in some sectors: the moving sky, what floats in it, its light and fog.

#include "core/assets/WeakReference.h"
#include "core/config/level/SectorList.h"
#include "engine/Object.h"
#include "engine/Record.h"
#include "engine/graphics/Material.h"

namespace velmora {

/// To a template with a ScrollingBackground.
using WeakScrollingBackgroundReference = WeakReference<engine::Template>;

struct AmbientLightConfig {
    engine::vec4 Sky{1};
    engine::vec4 Equator{1};
    engine::vec4 Ground{1};
    float Intensity = 1;

    void Fields(auto& f) { f(FIELDS(Sky, Equator, Ground, Intensity)); }
};

enum class SceneLightType : int32_t { PlayerLight, EnemyLight, EnvironmentLight };

struct SceneLightConfig {
    SceneLightType Type = SceneLightType::PlayerLight;
    engine::vec4 Color{1};
    float Intensity = 1;

    void Fields(auto& f) { f(FIELDS(Type, Color, Intensity)); }
};

enum class FogMode : int32_t { Linear = 1, Exponential, ExponentialSquared };

struct FogConfig {
    bool Enabled = false;
    engine::vec4 Color{1};
    FogMode Mode = FogMode::Linear;
    float Density = 0;  // for the exponential modes
    float Start = 0;    // for the linear one
    float End = 0;

    void Fields(auto& f) { f(FIELDS(Enabled, Color, Mode, Density, Start, End)); }
};

class LevelBackgroundConfig : public engine::Record, public IHasWeakReference {
public:
    void Fields(engine::FieldList& f);
    void Check(std::vector<std::string>& complaints) const override;
    /// The materials and the background objects.
    std::vector<AnyWeakReference> GetWeakReferences() const override;

    SectorList Sectors;
    WeakMaterialReference BackgroundMaterial1;
    WeakMaterialReference BackgroundMaterial2;
    float Speed = 0;
    AmbientLightConfig AmbientLight;
    SceneLightConfig PlayerLight{SceneLightType::PlayerLight};
    SceneLightConfig EnemyLight{SceneLightType::EnemyLight};
    SceneLightConfig EnvironmentLight{SceneLightType::EnvironmentLight};
    FogConfig Fog;
    std::vector<WeakScrollingBackgroundReference> BackgroundObjects;  // one of them is shown
};

}  // namespace velmora
