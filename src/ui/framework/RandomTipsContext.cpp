/*
 * Shows one tip, picked at random when the component starts. Without tips, the label keeps its
 * text.
 */
#include "ui/framework/RandomTipsContext.h"

#include "engine/Platform.h"

namespace velmora {

REGISTER_COMPONENT(RandomTipsContext);

void RandomTipsContext::OnStart() {
    if (Tips.empty()) return;
    const int choice = engine::TheRandom().Int(0, static_cast<int>(Tips.size()));
    TextLabel->SetText(Tips[static_cast<size_t>(choice)].LocalizedText());
}

}  // namespace velmora
