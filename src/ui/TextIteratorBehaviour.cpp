#include "ui/TextIteratorBehaviour.h"

#include "core/Phase.h"
#include "engine/World.h"

namespace velmora {

REGISTER_COMPONENT(TextIteratorBehaviour, Phase::Interface);

void TextIteratorBehaviour::SetText(const std::string& text) {
    textIterator.emplace(text);
    timeElapsed = 0;
}

void TextIteratorBehaviour::OnUpdate() {
    if (!textIterator) return;
    timeElapsed += engine::World::Current().FrameTime();
    while (timeElapsed >= Intervall && !textIterator->EndReached()) {
        textIterator->next();
        timeElapsed -= Intervall;
    }
    Get<engine::Text>()->SetText(textIterator->Current());
    if (!textIterator->EndReached()) return;
    textIterator.reset();
    IteratorEnded();
}

}  // namespace velmora
