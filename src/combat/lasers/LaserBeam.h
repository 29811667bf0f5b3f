#pragma once

// The base of all beams: a line that fades in and out, and the ray cast that finds what it hits. The line
// runs along its object's forward direction.

#include <vector>

#include "combat/Destructible.h"
#include "core/easing/Glide.h"
#include "engine/contacts/Contacts.h"
#include "engine/graphics/Visible.h"

namespace velmora {

class LaserBeam : public engine::Component, public IPoolingAware {
public:
    void Fields(engine::FieldList& f) { f(FIELDS(Speed)); }

    /// The target is reset to null as soon as it returns to its pool.
    void SetTarget(Destructible* newTarget);
    Destructible* Target() const { return target && target->Owner().IsActive() ? target.Get() : nullptr; }

    void OnCreate() override { line = Get<engine::LineRenderer>(); }
    void Reset() override;
    void onObjectReleased(engine::Object&) override { SetTarget(nullptr); }

protected:
    void FadeIn();
    void FadeOut() { brightness.To(0, kFadeTime, util::SplineEasing::CubicIn); }
    bool IsFading() const { return brightness.IsMoving(); }
    /// Advances the fade and the texture. True in the frame in which a fade ends.
    bool AdvanceLight(float seconds);

    /// Calls hit for everything of that layer on the line, at any distance, once for each collider.
    template <class Hit>
    void Burn(std::string_view layer, Hit&& hit) {
        engine::Contacts::Current().RayCastAll(Owner().Position(), Owner().Forward(), kReach,
                                               engine::Layers::Mask({layer}), hits);
        for (const engine::RayHit& one : hits)
            if (one.collider)  // the hit before this one may have destroyed it
                if (auto* body = one.collider->Owner().GetInParents<Destructible>()) hit(*body);
    }

    /// Turns the beam towards the direction from one point to the other, by at most so many degrees.
    void Aim(const engine::vec3& from, const engine::vec3& at, float degrees = 360);

    static constexpr float kTurningSpeed = 90;  // degrees a second, after a moving target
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
    std::vector<engine::RayHit> hits;  // a member, so that its memory is reused in each frame
};

}  // namespace velmora
