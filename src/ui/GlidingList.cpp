/*
 * Moves the scroll view by an easing that GlideTo stores and OnUpdate advances each frame, until
 * it ends or a drag drops it.
 */
#include "ui/GlidingList.h"

#include "core/Phase.h"
#include "engine/World.h"

namespace velmora {

REGISTER_COMPONENT(GlidingList, Phase::Interface);

void GlidingList::GlideTo(size_t entry, size_t entries) {
    if (entries == 0) return;
    const auto& list = *Get<engine::ScrollView>();
    // Entry 2 of 5 gives 2 / 4 = 0.5; a single entry divides by 1, not 0.
    const float part = static_cast<float>(entry) / static_cast<float>(std::max<size_t>(1, entries - 1));
    // Starts from the present position, so a call in mid-glide doesn't jump. Vertically, entry 0
    // maps to 1.
    scrollEasing.emplace(Sideways ? list.HorizontalPosition() : list.VerticalPosition(),
                         Sideways ? part : 1 - part, 0.5f, util::SplineEasing::QuadInOut);
}

void GlidingList::OnUpdate() {
    if (!scrollEasing) return;
    if (Get<engine::ScrollView>()->IsDragged()) return scrollEasing.reset();  // the player scrolls
    scrollEasing->Increase(engine::World::Current().FrameTime());
    auto& list = *Get<engine::ScrollView>();
    const float position = scrollEasing->Current();
    Sideways ? list.SetHorizontalPosition(position) : list.SetVerticalPosition(position);
    if (scrollEasing->EndReached()) scrollEasing.reset();
}

}  // namespace velmora
