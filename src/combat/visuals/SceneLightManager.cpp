/*
 * Keeps one light for each type: a SceneLightReference enters its light on creation and withdraws
 * it on destruction, and GetLight looks it up by type.
 */
#include "combat/visuals/SceneLightManager.h"

namespace velmora {

REGISTER_COMPONENT(SceneLightReference);

void SceneLightReference::OnCreate() {
    light = Get<engine::Light>();
    if (light) SceneLightManager::Instance().RegisterLight(*this);
}

void SceneLightReference::OnDestroy() { SceneLightManager::Instance().UnregisterLight(*this); }

void SceneLightManager::RegisterLight(SceneLightReference& reference) {
    auto& known = lights[static_cast<size_t>(reference.Type)];
    if (!known) known = &reference;
}

void SceneLightManager::UnregisterLight(const SceneLightReference& reference) {
    auto& known = lights[static_cast<size_t>(reference.Type)];
    // A second light of the same type was not entered, so its destruction must not remove the
    // first.
    if (known == &reference) known = nullptr;
}

engine::Light* SceneLightManager::GetLight(SceneLightType type) const {
    const auto& known = lights[static_cast<size_t>(type)];
    return known ? known->Light() : nullptr;
}

}  // namespace velmora
