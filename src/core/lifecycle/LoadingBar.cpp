/*
 * SimProgress only sets the target and the label; OnUpdate glides towards it and sets the fill's
 * width, half of FillSize.x at 0.5.
 */
#include "core/lifecycle/LoadingBar.h"

#include "engine/World.h"

namespace velmora {

REGISTER_COMPONENT(LoadingBar);

void LoadingBar::SimProgress(const std::string& label, float progress, float time) {
    shown.To(progress, time);
    if (text) text->SetText(label);
}

void LoadingBar::OnUpdate() {
    shown.Move(engine::World::Current().FrameTime(), [this](float part) {
        if (Fill) Fill->SetSize({part * FillSize.x, FillSize.y});
    });
}

}  // namespace velmora
