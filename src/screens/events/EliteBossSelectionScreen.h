#pragma once

// The events that run now. A tap on one leads to its bosses.

#include "engine/ui/Button.h"
#include "screens/events/EventEliteBossButtonUI.h"
#include "screens/hud/MenuConfigs.h"
#include "ui/Dialog.h"
#include "ui/PooledList.h"

namespace velmora::ui {

class EliteBossSelectionScreen : public ScreenOf<EliteBossSelectionConfig, Dialog> {
public:
    void Fields(engine::FieldList& f) {
        f.Required("ClickCatcher", ClickCatcher), f("CloseButton", CloseButton);
        f("StaticEvents", StaticEvents), f.Required("Content", Content), f.Required("Header", Header);
        f("NoEventsBanner", NoEventsBanner);
    }
    void Show(bool firstTime) override;
    void OnCreate() override;
    void onObjectReleased(engine::Object& released) override;

private:
    void OnBackKey() override { Close(); }
    void Close() { CallOnce(config->ClosedCallback); }
    void onEventBannerClicked(std::shared_ptr<EventConfig> event);

    engine::Ref<engine::Button> ClickCatcher, CloseButton;
    std::vector<engine::Ref<EventEliteBossButtonUI>> StaticEvents;  // there also when they don't run
    engine::Ref<engine::Object> Content, Header, NoEventsBanner;

    PooledList<EventEliteBossButtonUI> eventBanners;
};

}  // namespace velmora::ui
