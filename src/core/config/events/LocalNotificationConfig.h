#pragma once

// A reminder on the player's phone while the game is closed.

#include "core/conditions/GameConditionList.h"
#include "core/texts/LocalizableTextProperty.h"
#include "engine/Record.h"

namespace velmora {

class LocalNotificationConfig : public engine::Record {
public:
    void Fields(engine::FieldList& f) {
        f.Required("title", title);
        f.Required("text", text);
        f("conditions", conditions);
    }

    const std::string& Title() const { return title.LocalizedText(); }
    const std::string& Text() const { return text.LocalizedText(); }
    bool CanTrigger() const { return conditions.Evaluate(); }

private:
    LocalizableTextProperty title;
    LocalizableTextProperty text;
    GameConditionList conditions;
};

/// How reminders look: the names of pictures that the phone knows.
class NotificationStyle : public engine::Record {
public:
    void Fields(engine::FieldList& f) {
        f("smallIcon", SmallIcon);
        f("largeIcon", LargeIcon);
        f("backgroundImg", BackgroundImage);
        f("androidCustomLayout", AndroidCustomLayout);
    }

    std::string SmallIcon;
    std::string LargeIcon;
    std::string BackgroundImage;
    std::string AndroidCustomLayout;
};

}  // namespace velmora
