#pragma once

// What all beams share: a line of light that fades in and out, and the heat along it. The line lies along its
// object's forward direction.

#include <vector>

#include "combat/Destructible.h"
#include "core/easing/Glide.h"
#include "engine/contacts/Contacts.h"
#include "engine/graphics/Visible.h"

namespace velmora {

class LaserBeam : public engine::Component, public IPoolingAware {
public:
    void Fields(engine::FieldList& f) { f("Speed", Speed); }

    /// Forgotten as soon as it leaves the fight.
    void SetTarget(Destructible* newTarget);
    Destructible* Target() const { return target && target->Owner().IsActive() ? target.Get() : nullptr; }

    void OnCreate() override { line = Get<engine::LineRenderer>(); }
    void Reset() override;
    void onObjectReleased(engine::Object&) override { SetTarget(nullptr); }

protected:
    void FadeIn();
    void FadeOut() { brightness.To(0, kFadeTime, util::SplineEasing::CubicIn); }
    /// Moves fade and texture on. True in the frame in which a fade ends.
    bool AdvanceLight(float seconds);

    /// Everybody of that layer on the line, however far away; once for each collider.
    template <class Hit>
    void Burn(std::string_view layer, Hit&& hit) {
        engine::Contacts::Current().RayCastAll(Owner().Position(), Owner().Forward(), kReach,
                                               engine::Layers::Mask({layer}), hits);
        for (const engine::RayHit& one : hits)
            if (one.collider)  // it may have gone together with the one before it
                if (auto* body = one.collider->Owner().GetInParents<Destructible>()) hit(*body);
    }

    /// Turns to look along the way from one point to the other, by at most so many degrees.
    void Aim(const engine::vec3& from, const engine::vec3& at, float degrees = 360);

    float width = 1;

private:
    static constexpr float kReach = 1e8f;
    static constexpr float kFadeTime = 0.2f;

    void ShowLight();
    void OnTargetReleased(Destructible& released);

    engine::vec2 Speed{0};  // of the texture along the beam
    engine::Ref<engine::LineRenderer> line;
    util::Glide brightness;
    engine::Ref<Destructible> target;
    std::vector<engine::RayHit> hits;  // keeps its memory for the next frame
};

}  // namespace velmora
