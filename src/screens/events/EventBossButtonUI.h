#pragma once

// A button in an event's menus. It opens the list of running events, or the screen with the event points.

#include "core/config/events/EventConfig.h"
#include "ui/TutorialAwareButton.h"

namespace velmora::ui {

class EventBossButtonUI : public engine::Component {
public:
    enum class EventBossButtonTypes : int32_t { BossMap, EPScreen };

    void Fields(engine::FieldList& f) {
        f.Required(FIELDS(Button));
        f(FIELDS(Type, config));
    }
    void SetConfig(std::shared_ptr<EventConfig> event) { config = std::move(event); }

    void OnActivate() override { Listen<&EventBossButtonUI::OnTap>(Button->Clicked); }

private:
    void OnTap();

    engine::Ref<TutorialAwareButton> Button;
    EventBossButtonTypes Type{};
    std::shared_ptr<EventConfig> config;
};

}  // namespace velmora::ui
