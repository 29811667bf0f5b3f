#pragma once

// What all menus of a timed event have in common: they are opened for one event, and the player leaves them
// by a tap beside them, the close button or the back key. Each event names the templates of its own menus, so
// one can look quite unlike another:
//
//     OpenEventScreen(event, event->EventBossScreen);

#include "core/config/events/EventConfig.h"
#include "ui/Dialog.h"
#include "ui/OpenScreen.h"

namespace velmora::ui {

class EventScreenConfig : public ScreenConfig {
public:
    /// One that offers nothing, until there is another.
    std::shared_ptr<velmora::EventConfig> EventConfig = std::make_shared<velmora::EventConfig>();
    engine::Callback<bool> ClosedCallback;
};

class EventScreen : public ScreenOf<EventScreenConfig, Dialog> {
public:
    void Fields(engine::FieldList& f) {
        f.Required("ClickCatcher", ClickCatcher), f("CloseButton", CloseButton);
    }
    void OnCreate() override;

protected:
    const EventConfig& Event() const { return *config->EventConfig; }
    virtual void Close() { CallOnce(config->ClosedCallback, false); }

private:
    void OnBackKey() override { Close(); }

    engine::Ref<engine::Button> ClickCatcher, CloseButton;
};

void OpenEventScreen(const std::shared_ptr<EventConfig>& event, const WeakPrefetchableReference& screen,
                     engine::Callback<bool> closed = {}, ScreenPlace place = {});

}  // namespace velmora::ui
