/*
 * Holds the title, text and conditions of one reminder. Title and text are required in the data,
 * while the conditions may be left out. CanTrigger() evaluates the conditions at each call, so its
 * answer can change between calls.
 */
#pragma once

// A reminder on the player's phone while the game is closed.

#include "core/conditions/GameConditionList.h"
#include "core/texts/LocalizableTextProperty.h"
#include "engine/Record.h"

namespace velmora {

class LocalNotificationConfig : public engine::Record {
public:
    void Fields(engine::FieldList& f) {
        f.Required(FIELDS(title, text));
        f(FIELDS(conditions));
    }

    const std::string& Title() const { return title.LocalizedText(); }
    const std::string& Text() const { return text.LocalizedText(); }
    bool CanTrigger() const { return conditions.Evaluate(); }

private:
    LocalizableTextProperty title;
    LocalizableTextProperty text;
    GameConditionList conditions;
};

}  // namespace velmora
