/*
 * Moves an iterator through the text as time passes and shows as many letters as it has reached.
 */
#include "ui/TextIteratorBehaviour.h"

#include "core/Phase.h"
#include "engine/World.h"

namespace velmora {

REGISTER_COMPONENT(TextIteratorBehaviour, Phase::Interface);

void TextIteratorBehaviour::SetText(const std::string& text) {
    textIterator.emplace(text);
    timeElapsed = 0;
    Get<engine::Text>()->SetText(text);
    Get<engine::Text>()->ShowLetters(0);
}

void TextIteratorBehaviour::OnUpdate() {
    if (!textIterator) return;
    timeElapsed += engine::World::Current().FrameTime();
    // After a long frame several steps follow: 0.035 seconds at 0.01 each make three, and 0.005
    // stay for the next frame.
    while (timeElapsed >= Intervall && !textIterator->EndReached()) {
        textIterator->next();
        timeElapsed -= Intervall;
    }
    Get<engine::Text>()->ShowLetters(textIterator->Letters());
    if (!textIterator->EndReached()) return;
    Get<engine::Text>()->ShowAllLetters();
    // Reset before the event, so that a handler can start the next text with SetText.
    textIterator.reset();
    IteratorEnded();
}

}  // namespace velmora
