#pragma once

// Makes two copies of each material that enemies are made of: one for solid hulls, and one that can fade
// away.

#include <cstdint>
#include <memory>
#include <vector>

#include "core/scene/SingleComponent.h"
#include "engine/graphics/Material.h"

namespace velmora {

class ShaderManager : public SingleComponent<ShaderManager> {
public:
    static constexpr const char* kObjectName = "ShaderManager";
    static constexpr const char* kEnemyShipShader = "Velmora/Enemy/Ship Shader";
    static constexpr const char* kEnemyShipShaderAlpha = "Velmora/Enemy/Ship Shader (Alpha)";
    /// The shaders' value "_Alpha".
    static int AlphaId();

    /// 0 for none.
    int32_t GetEnemyMaterialId(const std::shared_ptr<engine::Material>& source);
    // None for an id that nobody got.
    std::shared_ptr<engine::Material> GetEnemyDefaultMaterial(int32_t id) const;
    std::shared_ptr<engine::Material> GetEnemyFadingMaterial(int32_t id) const;

private:
    struct Copies {
        std::shared_ptr<engine::Material> source, solid, fading;
    };
    const Copies* Find(int32_t id) const;

    std::vector<Copies> materials;  // id 1 comes first
};

}  // namespace velmora
