/*
 * Fills the menu with banners for running events, adds the fixed ones below in order of their
 * start, and opens the boss screen of the event tapped.
 */
#include "screens/events/EliteBossSelectionScreen.h"

#include <algorithm>
#include <climits>

#include "screens/events/EventBanners.h"
#include "screens/events/EventScreen.h"

namespace velmora::ui {

REGISTER_COMPONENT(EliteBossSelectionScreen);

void EliteBossSelectionScreen::Show(bool) {
    ShowRunningEvents(eventBanners, *Content, Header->SiblingIndex() + 1, &EventConfig::EventButton);
    if (NoEventsBanner) NoEventsBanner->SetActive(eventBanners.size() == 0);
    for (const auto& banner : eventBanners)
        Listen<&EliteBossSelectionScreen::onEventBannerClicked>(banner->Clicked);
    std::ranges::sort(StaticEvents, {}, [](const auto& banner) { return banner->Start(); });
    for (const auto& banner : StaticEvents) {
        // Moves each banner to the end in turn, so the sorted order becomes the order on screen.
        banner->Owner().SetSiblingIndex(INT_MAX);
        Listen<&EliteBossSelectionScreen::onEventBannerClicked>(banner->Clicked);
    }
}

void EliteBossSelectionScreen::onEventBannerClicked(std::shared_ptr<EventConfig> event) {
    // The event may have ended since the list was filled.
    if (event && event->IsActive()) OpenEventScreen(event, event->EventBossScreen);
}

void EliteBossSelectionScreen::onObjectReleased(engine::Object& released) {
    MenuScreen::onObjectReleased(released);
    eventBanners.Clear();
}

}  // namespace velmora::ui
