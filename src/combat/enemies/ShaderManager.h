#pragma once

// Makes two copies of each enemy material: an opaque one, and a transparent one for fading out.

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
    static int AlphaId();

    /// 0 for null.
    int32_t GetEnemyMaterialId(const std::shared_ptr<engine::Material>& source);
    // Null for an unknown id.
    std::shared_ptr<engine::Material> GetEnemyDefaultMaterial(int32_t id) const;
    std::shared_ptr<engine::Material> GetEnemyFadingMaterial(int32_t id) const;

private:
    struct Copies {
        std::shared_ptr<engine::Material> source, solid, fading;
    };
    const Copies* Find(int32_t id) const;

    std::vector<Copies> materials;  // the first one has id 1
};

}  // namespace velmora
