/*
 * Ties one event to a button that counts down the time left and opens the event's announcement
 * when tapped. EventContext gets the object from a pool and calls SetConfig before it adds the
 * button to the panel.
 */
#pragma once

// The button of a running event in the NotificationsPanelUI.

#include "core/config/events/EventConfig.h"
#include "engine/ui/Text.h"
#include "ui/TutorialAwareButton.h"

namespace velmora::ui {

class EventNotificationUI : public engine::Component {
public:
    void Fields(engine::FieldList& f) {
        f.Required(FIELDS(Button));
        // Optional: a template may lack these, so each use tests for null first.
        f(FIELDS(DaysLeft, Shine));
    }
    void SetConfig(std::shared_ptr<EventConfig> event);
    void SetShine(bool on) {
        if (Shine) Shine->SetActive(on);
    }

    void OnActivate() override { Listen<&EventNotificationUI::OnTap>(Button->Clicked); }
    void OnUpdate() override;

private:
    void OnTap();

    engine::Ref<engine::Text> DaysLeft;
    engine::Ref<TutorialAwareButton> Button;
    engine::Ref<engine::Object> Shine;
    std::shared_ptr<EventConfig> config;
};

}  // namespace velmora::ui
