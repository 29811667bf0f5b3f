#pragma once

// A screen whose fade-in is an animation clip. It stays until its opener closes it.

#include "engine/animation/Animation.h"
#include "ui/IScreen.h"

namespace velmora {

class ClipScreen : public PlainScreen {
public:
    void Fields(engine::FieldList& f) { f(FIELDS(StartAnim)); }
    /// Calls back when the clip has ended. Until then its layer opens and closes no other screen.
    void FadeIn(engine::Callback<> callback) override;
    void OnUpdate() override;

private:
    std::shared_ptr<engine::AnimationClip> StartAnim;
    engine::Callback<> AnimEndedCallback;
};

}  // namespace velmora
