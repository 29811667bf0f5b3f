#pragma once

// Two effects of light that rushes past: the tunnel of a jump between sectors, and the lines of the hyper
// drive. They fade in and out, and call back when the fade has ended.

#include <memory>
#include <vector>

#include "core/easing/Glide.h"
#include "engine/Callback.h"
#include "engine/graphics/Visible.h"

namespace velmora {

class Hyperspeed : public engine::Component {
public:
    enum class HyperSpeedType : int32_t { HyperSpeed, SpeedLines };

    void Fields(engine::FieldList& f) { f(FIELDS(Type, FadeSpeed, RotationPerspective, Planes)); }

    /// Null in scenes without the effect.
    static Hyperspeed* HyperspaceInstance() { return Instance(HyperSpeedType::HyperSpeed).Get(); }
    static Hyperspeed* SpeedlinesInstance() { return Instance(HyperSpeedType::SpeedLines).Get(); }

    // Each of these replaces a transition that is still running, whose callback is then never called.
    void FadeIn(bool fastMode, engine::Callback<> callback);
    void FadeOut(bool fastMode, engine::Callback<> callback);
    /// Keeps the current brightness for so many seconds.
    void Wait(float duration, engine::Callback<> callback);
    void KillTransition();

    float GetFadeSpeed(bool fastMode) const { return fastMode ? 0.3f : FadeSpeed; }
    bool Active() const { return active; }

    void OnCreate() override;
    void OnStart() override;
    void OnUpdate() override;

private:
    static engine::Ref<Hyperspeed>& Instance(HyperSpeedType type) {
        static engine::Ref<Hyperspeed> instances[2];
        return instances[static_cast<size_t>(type)];
    }
    /// The alpha with which the next transition begins, unless it replaces one that is still running.
    void BeginWith(float alpha) {
        if (!alphaEasing.IsMoving()) alphaEasing.Set(alpha);
    }
    void ShowPlanes(bool shown);
    void SetAlpha(float alpha);

    HyperSpeedType Type = HyperSpeedType::HyperSpeed;
    float FadeSpeed = 1;  // seconds
    engine::vec3 RotationPerspective{0};
    std::vector<engine::Ref<engine::MeshRenderer>> Planes;

    util::Glide alphaEasing;
    bool active = false;
};

}  // namespace velmora
