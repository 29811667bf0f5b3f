/*
 * Connects the closing controls of an event's screen, and opens such screens with a fresh config
 * for each opening. Since Close is virtual, a tap also reaches the override of a derived screen.
 */
#include "screens/events/EventScreen.h"

namespace velmora::ui {

void EventScreen::OnCreate() {
    WhenTapped<&EventScreen::Close>(ClickCatcher, this);
    WhenTapped<&EventScreen::Close>(CloseButton, this);
}

void OpenEventScreen(const std::shared_ptr<EventConfig>& event, const WeakPrefetchableReference& screen,
                     engine::Callback<bool> closed, ScreenPlace place) {
    const auto config = std::make_shared<EventScreenConfig>();
    // Replaces the empty default event, so callers must not pass null: Event() dereferences this
    // pointer unchecked.
    config->EventConfig = event;
    config->ClosedCallback = std::move(closed);
    OpenScreen(AssetCache::Instance().LoadSync(screen), config, &EventScreenConfig::ClosedCallback, place);
}

}  // namespace velmora::ui
