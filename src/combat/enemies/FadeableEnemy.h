#pragma once

// Lets an enemy that leaves the fight fade away instead of vanishing. Enemies of one material share its
// fading copy, so they fade together.

#include <cstdint>
#include <vector>

#include "core/easing/Glide.h"
#include "core/pools/Prefetchable.h"
#include "engine/graphics/Visible.h"

namespace velmora {

class FadeableEnemy : public engine::Component, public IPoolingAware {
public:
    void Fields(engine::FieldList& f) {
        f("AllMeshRenderer", AllMeshRenderer);
        f("MeshRenderer", MeshRenderer);
    }

    void FadeOut(engine::Callback<> callback);
    /// All of it, from now on. One that fades away goes on with that.
    void Repaint(const std::shared_ptr<engine::Material>& material);

    void OnCreate() override;
    void OnUpdate() override;
    void Reset() override;
    void onObjectReleased(engine::Object&) override {}

private:
    void Paint();
    void SetAlpha(float alpha);

    bool AllMeshRenderer = true;  // instead of those that are listed
    std::vector<engine::Ref<engine::MeshRenderer>> MeshRenderer;
    std::vector<int32_t> materialIds;
    util::Glide alphaEasing{1};
};

}  // namespace velmora
