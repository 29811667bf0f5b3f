#pragma once

// Brings an element of a long list or map into the middle of its window, as far as the list goes.

#include <algorithm>

#include "engine/ui/ScrollView.h"

namespace velmora {

inline void ScrollTo(engine::ScrollView& list, const engine::Rectangle& element) {
    const engine::Rectangle& content = *list.Content();
    const float window = list.Place().Size().y, hidden = content.Size().y - window;
    if (hidden <= 0) return;  // all of it is in view
    const float height =
        content.ToLocal(element.Owner().Position()).y + element.Area().Center().y - content.Area().from.y;
    list.Stop();
    list.SetVerticalPosition(std::clamp((height - window / 2) / hidden, 0.0f, 1.0f));
}

}  // namespace velmora
