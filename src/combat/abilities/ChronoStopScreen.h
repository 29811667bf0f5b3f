#pragma once

// The picture over a field whose time stands still.

#include "engine/animation/Animation.h"
#include "ui/IScreen.h"

namespace velmora {

struct ChronoStopConfig : ScreenConfig {
    engine::Callback<bool> EndedCallback;
};

class ChronoStopScreen : public ScreenOf<ChronoStopConfig> {
public:
    void Fields(engine::FieldList& f) { f("StartAnim", StartAnim); }
    /// Its layer may show the next one when the animation has ended.
    void FadeIn(engine::Callback<> callback) override;
    void OnUpdate() override;

private:
    std::shared_ptr<engine::AnimationClip> StartAnim;
    engine::Callback<> AnimEndedCallback;
};

}  // namespace velmora
