#pragma once

// How far the player's event points are from the event's next reward.

#include "engine/ui/Image.h"
#include "screens/events/EPDoublerUI.h"
#include "screens/events/EventScreen.h"
#include "ui/LocalizableText.h"

namespace velmora::ui {

class RegularEventEPScreen : public EventScreen {
public:
    void Fields(engine::FieldList& f) {
        EventScreen::Fields(f);
        f.Required(FIELDS(XPCircle, XPText, XPIcon, TokenImage, RewardAmount));
        f(FIELDS(MinXPCircle, MaxXPCircle, EPDoublerActive, EPDoublerInactive, EPButton, EPDouberUI));
    }
    void Init(const ScreenConfigPtr& given) override;
    void OnCreate() override;

private:
    void updateUI();
    void OnShop();

    engine::Ref<engine::Image> XPCircle, XPIcon, TokenImage;
    float MinXPCircle = 0, MaxXPCircle = 1;  // the circle's fill amount without points, and with all
    engine::Ref<LocalizableText> XPText, RewardAmount;
    engine::Ref<engine::Image> EPDoublerActive, EPDoublerInactive;
    engine::Ref<TutorialAwareButton> EPButton;
    engine::Ref<EPDoublerUI> EPDouberUI;
};

}  // namespace velmora::ui
