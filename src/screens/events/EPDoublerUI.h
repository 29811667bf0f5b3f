#pragma once

// The doublers of event points that the player has, or the way to the shop that sells them.

#include "core/config/events/EventConfig.h"
#include "ui/LocalizableText.h"
#include "ui/TutorialAwareButton.h"

namespace velmora::ui {

class EPDoublerUI : public engine::Component {
public:
    void Fields(engine::FieldList& f) {
        f.Required(FIELDS(ActiveGroup, CountLabel, BuyGroup, ShopButton));
        f(FIELDS(Config));
    }
    void SetConfig(std::shared_ptr<EventConfig> event);

    void OnActivate() override;

private:
    void ShowCount();
    void OnShop();

    std::shared_ptr<EventConfig> Config;
    engine::Ref<engine::Object> ActiveGroup, BuyGroup;
    engine::Ref<LocalizableText> CountLabel;
    engine::Ref<TutorialAwareButton> ShopButton;
};

}  // namespace velmora::ui
