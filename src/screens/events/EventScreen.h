#pragma once

// The base class of the menus of a timed event. Each is opened for one event, and closes with a tap beside
// it, the close button or the back key. The event's configuration names the templates of its menus, so the
// menus of two events can look quite different:
//
//     OpenEventScreen(event, event->EventBossScreen);

#include "core/config/events/EventConfig.h"
#include "ui/Dialog.h"
#include "ui/OpenScreen.h"

namespace velmora::ui {

class EventScreenConfig : public ScreenConfig {
public:
    /// Never null: without an event this is an empty one, which offers nothing.
    std::shared_ptr<velmora::EventConfig> EventConfig = std::make_shared<velmora::EventConfig>();
    engine::Callback<bool> ClosedCallback;
};

class EventScreen : public ScreenOf<EventScreenConfig, Dialog> {
public:
    void Fields(engine::FieldList& f) {
        f.Required(FIELDS(ClickCatcher));
        f(FIELDS(CloseButton));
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
