#pragma once

// A value that moves to a goal over some time and then calls back: the opacity of a fade, a counter, a
// camera's zoom. Each movement starts from the current value, so a new goal causes no jump.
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

    /// Sets the value at once. A running glide is cancelled, and its callback is never called.
    void Set(Real newValue) {
        value = newValue;
        easing.reset();
        arrived = nullptr;
    }
    /// Replaces a running glide, whose callback is then never called.
    void To(Real goal, Real seconds, SplineEasing curve = SplineEasing::Linear,
            engine::Callback<> whenThere = {}) {
        easing.emplace(value, goal, seconds, curve);
        arrived = std::move(whenThere);
    }
    /// Advances the glide by that much time, and passes the new value to `show`. The callback is called last,
    /// since it may start the next glide or destroy this one's owner.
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
