/*
 * Finds the group that a text shrinks with, and the smallest scale needed by its active texts that
 * aren't empty.
 */
#include "engine/ui/SharedTextSize.h"

#include <algorithm>

#include "engine/ui/Text.h"

namespace engine {

REGISTER_COMPONENT(SharedTextSize);

const SharedTextSize* SharedTextSize::Around(const Rectangle& element) {
    const Rectangle* at = &element;
    while (at && !at->sharedTextSize) at = at->Around();
    return at ? at->sharedTextSize : nullptr;
}

float SharedTextSize::Scale() const {
    float smallest = 1;
    Owner().ForEachInChildren<Text>([&](const Text& text) {
        // OwnScale ignores the group; Letters would call Scale again without end.
        if (text.IsActive() && !text.GetText().empty()) smallest = std::min(smallest, text.OwnScale());
    });
    return smallest;
}

}  // namespace engine
