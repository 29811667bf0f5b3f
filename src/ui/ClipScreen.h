#pragma once

// A screen that has faded in when its clip is over, and stays until somebody takes it away.

#include "engine/animation/Animation.h"
#include "ui/IScreen.h"

namespace velmora {

class ClipScreen : public PlainScreen {
public:
    void Fields(engine::FieldList& f) { f("StartAnim", StartAnim); }
    /// Its layer may show the next one when the clip has ended.
    void FadeIn(engine::Callback<> callback) override;
    void OnUpdate() override;

private:
    std::shared_ptr<engine::AnimationClip> StartAnim;
    engine::Callback<> AnimEndedCallback;
};

}  // namespace velmora
