#pragma once

// The events that run now. A tap on one leads to its bosses.

#include "screens/events/EventEliteBossButtonUI.h"
#include "ui/MenuScreen.h"
#include "ui/PooledList.h"

namespace velmora::ui {

class EliteBossSelectionScreen : public MenuScreen {
public:
    void Fields(engine::FieldList& f) {
        MenuScreen::Fields(f);
        f.Required(FIELDS(Content, Header));
        f(FIELDS(StaticEvents, NoEventsBanner));
    }
    void Show(bool firstTime) override;
    void onObjectReleased(engine::Object& released) override;

private:
    void onEventBannerClicked(std::shared_ptr<EventConfig> event);

    std::vector<engine::Ref<EventEliteBossButtonUI>> StaticEvents;  // sorted by their events' next start
    engine::Ref<engine::Object> Content, Header, NoEventsBanner;

    PooledList<EventEliteBossButtonUI> eventBanners;
};

}  // namespace velmora::ui
