#pragma once

// The banner of an event's chest in the mineral shop. The event's keys open the chest.

#include "core/config/events/EventConfig.h"
#include "engine/ui/Text.h"
#include "ui/Ask.h"
#include "ui/PooledList.h"
#include "ui/TutorialAwareButton.h"

namespace velmora::ui {

class EventChestBannerButton : public engine::Component {
public:
    void Fields(engine::FieldList& f) { f.Required(FIELDS(Button, CostLabel, NotenoughKeys)); }
    void SetConfig(std::shared_ptr<EventConfig> event);

    void OnActivate() override;

private:
    /// What the event's next reward costs; 0 when there are no more rewards.
    int NeededKeys() const;
    int MissingKeys() const;
    /// Without enough keys the button looks disabled, but a tap still tells the player where to find them.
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
