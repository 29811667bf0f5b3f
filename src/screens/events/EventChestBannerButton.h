#pragma once

// An event's chest among the chests of minerals: the event's keys open it.

#include "core/config/events/EventConfig.h"
#include "engine/ui/Text.h"
#include "ui/Ask.h"
#include "ui/PooledList.h"
#include "ui/TutorialAwareButton.h"

namespace velmora::ui {

class EventChestBannerButton : public engine::Component {
public:
    void Fields(engine::FieldList& f) {
        f.Required("Button", Button), f.Required("CostLabel", CostLabel);
        f.Required("NotenoughKeys", NotenoughKeys);
    }
    void SetConfig(std::shared_ptr<EventConfig> event);

    void OnActivate() override;

private:
    /// For the event's next reward; none when it has nothing more to give.
    int NeededKeys() const;
    int MissingKeys() const;
    /// Without enough keys it looks grey, like the chests below it; a tap then tells where they are.
    void UpdateButton();
    void OnTap();
    void WarnOfMissingKeys(int missing);

    engine::Ref<TutorialAwareButton> Button;
    engine::Ref<engine::Text> CostLabel;
    Question NotenoughKeys;
    std::shared_ptr<EventConfig> config;
};

/// The chests of all running events, above those of the shop.
class EventChestBanners : public engine::Component, public IPoolingAware {
public:
    void Reset() override {}
    void OnActivate() override;
    void onObjectReleased(engine::Object&) override { banners.Clear(); }

private:
    PooledList<EventChestBannerButton> banners;
};

}  // namespace velmora::ui
