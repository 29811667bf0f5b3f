#pragma once

// A picture that grows and fades away, again and again or just once.

#include <optional>

#include "core/easing/Easing.h"
#include "engine/ui/AlphaGroup.h"
#include "ui/Highlight.h"
#include "ui/HomePlace.h"

namespace velmora {

class PulsingHighlight : public Highlight {
public:
    using Needs = engine::AlphaGroup;

    void Fields(engine::FieldList& f) {
        f(FIELDS(HighlightLayer, MinScale, MaxScale, Easing, Duration, Pause, OneTimePules));
    }

    bool State() const override { return active; }
    void SetHighlight(bool on) override;
    /// Calls back at once when it repeats, since that has no end.
    void Pulse(engine::Callback<> callback) override;
    void SetHighlightLayer(engine::Object* layer) override { HighlightLayer = layer; }

    void OnCreate() override;
    void OnUpdate() override;
    void OnDeactivate() override;

    engine::Ref<engine::Object> HighlightLayer;
    engine::vec2 MinScale{1}, MaxScale{1.5f};
    util::SplineEasing Easing = util::SplineEasing::QuadOut;
    float Duration = 0.8f;  // seconds of one pulse
    float Pause = 0.2f;     // seconds between two
    bool OneTimePules = false;

private:
    void BeginPulse() { easing.emplace(0.0f, 1.0f, Duration, Easing); }
    void ShowPulse(float progress);
    void ReturnHome();

    bool active = false;
    std::optional<util::ValueEasing> easing;  // none in the pause between two pulses
    float waitingTime = 0;

    HomePlace home;  // where it returns from HighlightLayer
};

}  // namespace velmora
