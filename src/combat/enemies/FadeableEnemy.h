#pragma once

// Fades an enemy out when it leaves the fight. Enemies with the same material share one transparent copy of
// it, so those that leave at the same time fade with the same alpha.

#include <cstdint>
#include <vector>

#include "core/easing/Glide.h"
#include "core/pools/Prefetchable.h"
#include "engine/graphics/Visible.h"

namespace velmora {

class FadeableEnemy : public engine::Component, public IPoolingAware {
public:
    void Fields(engine::FieldList& f) { f(FIELDS(AllMeshRenderer, MeshRenderer)); }

    void FadeOut(engine::Callback<> callback);
    /// Replaces the material of all renderers. An enemy that is fading out continues to fade.
    void Repaint(const std::shared_ptr<engine::Material>& material);

    void OnCreate() override;
    void OnUpdate() override;
    void Reset() override;
    void onObjectReleased(engine::Object&) override {}

private:
    void Paint();
    void SetAlpha(float alpha);

    bool AllMeshRenderer = true;  // all below this object, instead of the listed ones
    std::vector<engine::Ref<engine::MeshRenderer>> MeshRenderer;
    std::vector<int32_t> materialIds;
    util::Glide alphaEasing{1};
};

}  // namespace velmora
