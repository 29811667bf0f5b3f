/*
 * Registers the debugging components. BotUI removes its marker when it is created, and FpsDisplay
 * counts frames and writes the count to its label about once a second.
 */
#include "core/debug/DebugAids.h"

#include "engine/World.h"

REGISTER_COMPONENT(ScreenPreviewProxy);

namespace velmora::debug {

REGISTER_COMPONENT(BotUI);
REGISTER_COMPONENT(FpsDisplay);
REGISTER_COMPONENT(MonkeyTest);
REGISTER_COMPONENT(SkipSectorButton);

void BotUI::OnCreate() {
    if (Marker) Marker->Owner().Destroy();
}

void FpsDisplay::OnUpdate() {
    elapsedTime += engine::World::Current().FrameTime();
    if (elapsedTime < 1) {
        ++frameCount;
        return;
    }
    if (label) label->SetText("FPS: " + std::to_string(frameCount));
    // Keeps the time beyond the full second, so 1.02 leaves 0.02, and this frame counts as the
    // first of the next second.
    elapsedTime -= 1;
    frameCount = 1;
}

}  // namespace velmora::debug
