#pragma once

// Announces an event, with a button that opens the list of running events.

#include "screens/events/EventScreen.h"

namespace velmora::ui {

class EventNotificationScreen : public EventScreen {
public:
    void Fields(engine::FieldList& f) { EventScreen::Fields(f), f.Required(FIELDS(PlayButton)); }
    void OnCreate() override;

private:
    void Play();

    engine::Ref<TutorialAwareButton> PlayButton;
};

}  // namespace velmora::ui
