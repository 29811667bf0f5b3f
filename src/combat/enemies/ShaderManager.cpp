/*
 * Gives each source material a small id and keeps its two copies under it. The copies are made on
 * the first request and shared by later ones; entries are never removed, so an id stays valid as
 * long as the manager exists.
 */
#include "combat/enemies/ShaderManager.h"

namespace velmora {

REGISTER_COMPONENT(ShaderManager);

int ShaderManager::AlphaId() {
    static const int id = engine::ShaderValueId("_Alpha");
    return id;
}

int32_t ShaderManager::GetEnemyMaterialId(const std::shared_ptr<engine::Material>& source) {
    if (!source) return 0;
    for (size_t i = 0; i < materials.size(); ++i)
        if (materials[i].source == source) return static_cast<int32_t>(i + 1);

    Copies copies{source, source->Copy(), source->Copy()};
    copies.solid->Shader = engine::Assets::Load<engine::Shader>(kEnemyShipShader);
    copies.fading->Shader = engine::Assets::Load<engine::Shader>(kEnemyShipShaderAlpha);
    copies.fading->SetValue(AlphaId(), 1);
    materials.push_back(std::move(copies));
    return static_cast<int32_t>(materials.size());
}

const ShaderManager::Copies* ShaderManager::Find(int32_t id) const {
    // Id 1 is index 0. Id 0 wraps round to the largest size_t, so the comparison below rejects it
    // too.
    const size_t index = static_cast<size_t>(id) - 1;
    return index < materials.size() ? &materials[index] : nullptr;
}

std::shared_ptr<engine::Material> ShaderManager::GetEnemyDefaultMaterial(int32_t id) const {
    const Copies* copies = Find(id);
    return copies ? copies->solid : nullptr;
}

std::shared_ptr<engine::Material> ShaderManager::GetEnemyFadingMaterial(int32_t id) const {
    const Copies* copies = Find(id);
    return copies ? copies->fading : nullptr;
}

}  // namespace velmora
