/*
 * Picks one tip at the start; without tips the label keeps its text.
 */
#include "ui/RandomTipsContext.h"

#include "engine/Platform.h"

namespace velmora {

REGISTER_COMPONENT(RandomTipsContext);

void RandomTipsContext::OnStart() {
    if (!Tips.empty()) TextLabel->SetText(engine::TheRandom().OneOf(Tips).LocalizedText());
}

}  // namespace velmora
