#pragma once

// An event's banner in the list of events: it shows how long the event still runs, and a tap opens its
// bosses. While the event isn't running, the banner looks different and a tap does nothing.

#include "core/config/events/EventConfig.h"
#include "engine/ui/Text.h"
#include "ui/TutorialAwareButton.h"

namespace velmora::ui {

class EventEliteBossButtonUI : public engine::Component {
public:
    void Fields(engine::FieldList& f) {
        f.Required(FIELDS(Button));
        f(FIELDS(Config, InactiveGroup, ActiveGroup, Countdown));
    }
    engine::Event<std::shared_ptr<EventConfig>> Clicked;
    void SetConfig(std::shared_ptr<EventConfig> event) { Config = std::move(event); }
    /// The next start of the event.
    engine::DateTime Start() const;

    void OnActivate() override { Listen<&EventEliteBossButtonUI::OnTap>(Button->Clicked); }
    void OnUpdate() override;

private:
    void OnTap() { Clicked(Config); }

    std::shared_ptr<EventConfig> Config;
    engine::Ref<engine::Object> InactiveGroup, ActiveGroup;
    engine::Ref<engine::Text> Countdown;
    engine::Ref<TutorialAwareButton> Button;
};

}  // namespace velmora::ui
