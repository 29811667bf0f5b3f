#pragma once

// Shows a text letter by letter, as if somebody was typing it. Each letter appears where it will stay.

#include <optional>

#include "core/texts/TextIterator.h"
#include "engine/Callback.h"
#include "engine/ui/Text.h"

namespace velmora {

class TextIteratorBehaviour : public engine::Component {
public:
    using Needs = engine::Text;

    void Fields(engine::FieldList& f) { f(FIELDS(Intervall)); }

    /// Starts typing at the first letter.
    void SetText(const std::string& text);
    bool IsRunning() const { return textIterator.has_value(); }
    engine::Event<> IteratorEnded;

    void OnCreate() override {
        if (!IsRunning()) Get<engine::Text>()->SetText("");  // otherwise SetText was called before
    }
    void OnUpdate() override;

    float Intervall = 0.01f;  // seconds for each letter

private:
    std::optional<TextIterator> textIterator;
    float timeElapsed = 0;
};

}  // namespace velmora
