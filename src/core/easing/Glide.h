#pragma once

// A value that glides to a goal over some time and then says so: a curtain's darkness, a count that rolls to
// its new number, a camera's zoom. It starts from where it stands, so a new goal takes over smoothly.
//
//     alpha.To(1, 0.3f, SplineEasing::Linear, callback);
//     alpha.Move(frameTime, [&](float now) { group->SetAlpha(now); });

#include <optional>
#include <utility>

#include "core/easing/Easing.h"
#include "engine/Callback.h"

namespace velmora::util {

template <class Real>
class GlideOf {
public:
    explicit GlideOf(Real value = 0) : value(value) {}

    Real Value() const { return value; }
    bool IsMoving() const { return easing.has_value(); }

    /// Stands there at once. A glide under way is forgotten, and its callback with it.
    void Set(Real newValue) {
        value = newValue;
        easing.reset();
        arrived = nullptr;
    }
    /// Takes over from a glide under way, whose callback is never called.
    void To(Real goal, Real seconds, SplineEasing curve = SplineEasing::Linear,
            engine::Callback<> whenThere = {}) {
        easing.emplace(value, goal, seconds, curve);
        arrived = std::move(whenThere);
    }
    /// Moves on by so much time, of whatever clock it is on, and shows the new value. The callback comes
    /// last: it may start the next glide, or end this one's owner.
    template <class Show>
    void Move(Real seconds, Show&& show) {
        if (!easing) return;
        easing->Increase(seconds);
        value = easing->Current();
        const bool isThere = easing->EndReached();
        if (isThere) easing.reset();
        show(value);
        if (isThere) std::exchange(arrived, {})();
    }
    void Move(Real seconds) {
        Move(seconds, [](Real) {});
    }

private:
    Real value;
    std::optional<EasingOf<Real>> easing;
    engine::Callback<> arrived;
};

using Glide = GlideOf<float>;
using DoubleGlide = GlideOf<double>;

}  // namespace velmora::util
