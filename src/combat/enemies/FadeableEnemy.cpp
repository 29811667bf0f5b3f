/*
 * Switches an enemy's renderers between the opaque and the transparent copies that ShaderManager
 * keeps. materialIds runs parallel to MeshRenderer, and Paint picks the copy by whether the easing
 * is moving, so the easing must be set before Paint is called.
 */
#include "combat/enemies/FadeableEnemy.h"

#include <algorithm>

#include "combat/enemies/ShaderManager.h"
#include "core/Phase.h"
#include "core/time/TimeManager.h"

namespace velmora {

REGISTER_COMPONENT(FadeableEnemy, Phase::Ships);

void FadeableEnemy::OnCreate() {
    if (AllMeshRenderer) {
        MeshRenderer.clear();
        Owner().ForEachInChildren<engine::MeshRenderer>(
            [this](engine::MeshRenderer& renderer) { MeshRenderer.emplace_back(&renderer); }, false);
    }
    for (const auto& renderer : MeshRenderer)
        materialIds.push_back(ShaderManager::Instance().GetEnemyMaterialId(renderer->SharedMaterial()));
}

void FadeableEnemy::Reset() {
    alphaEasing.Set(1);
    Paint();
}

void FadeableEnemy::Repaint(const std::shared_ptr<engine::Material>& material) {
    // The ids themselves change, so later calls of Paint, such as the one in Reset, keep this
    // material.
    std::ranges::fill(materialIds, ShaderManager::Instance().GetEnemyMaterialId(material));
    Paint();
}

void FadeableEnemy::FadeOut(engine::Callback<> callback) {
    alphaEasing.Set(1);
    alphaEasing.To(0, 0.5f, util::SplineEasing::Linear, std::move(callback));
    Paint();
    // The shared copy may still have alpha 0 from an earlier fade, which would hide the enemy
    // until the next update.
    SetAlpha(1);
}

void FadeableEnemy::Paint() {
    const ShaderManager& shaders = ShaderManager::Instance();
    for (size_t i = 0; i < MeshRenderer.size(); ++i)
        MeshRenderer[i]->SetSharedMaterial(alphaEasing.IsMoving()
                                               ? shaders.GetEnemyFadingMaterial(materialIds[i])
                                               : shaders.GetEnemyDefaultMaterial(materialIds[i]));
}

void FadeableEnemy::OnUpdate() {
    alphaEasing.Move(TimeManager::DeltaTime(), [this](float alpha) { SetAlpha(alpha); });
}

void FadeableEnemy::SetAlpha(float alpha) {
    // Id 0 belongs to a renderer without a material; it has no copy and is skipped.
    for (const int32_t id : materialIds)
        if (const auto material = ShaderManager::Instance().GetEnemyFadingMaterial(id))
            material->SetValue(ShaderManager::AlphaId(), alpha);
}

}  // namespace velmora
