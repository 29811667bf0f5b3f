#include "core/lifecycle/LoadingBar.h"

#include "core/texts/TextTable.h"
#include "engine/World.h"

namespace velmora {

REGISTER_COMPONENT(LoadingBar);

void LoadingBar::SimProgress(const std::string& label, float progress, float time) {
    easing.emplace(easing ? easing->Current() : 0, progress, time, util::SplineEasing::Linear);
    // The start says this in English, whatever the player speaks.
    if (text) text->SetText(label == "Starting ..." ? TextOf("start.starting") : label);
}

void LoadingBar::OnUpdate() {
    if (!easing) return;
    easing->Increase(engine::World::Current().FrameTime());
    if (Fill) Fill->SetSize({easing->Current() * FillSize.x, FillSize.y});
}

}  // namespace velmora
