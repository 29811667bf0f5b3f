#pragma once

// A promotion of something that the booster shop sells: its button opens the shop. With dates of its own, it
// also counts down to the end of the sale.

#include "core/time/GameTiming.h"
#include "screens/promotions/PromoBanner.h"
#include "ui/LocalizableText.h"
#include "ui/TutorialAwareButton.h"

namespace velmora::ui {

class TimedShopPromo : public PromoBanner {
public:
    void Fields(engine::FieldList& f) {
        f.Required(FIELDS(Button));
        f(FIELDS(Timer, Timing, Context));
    }
    void OnCreate() override;
    void OnUpdate() override;

private:
    void onButton();

    engine::Ref<TutorialAwareButton> Button;
    engine::Ref<LocalizableText> Timer;
    DateTiming Timing;
    std::string Context;  // for the shop's statistics
};

}  // namespace velmora::ui
