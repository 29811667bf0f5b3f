#pragma once

// Counts one of the player's currencies. The number rolls to its new value, and a tap opens the shop that
// sells more. Whatever is paid, here or in a menu, sounds the same, at once and once: its audio source plays.

#include "core/ItemTypes.h"
#include "core/easing/Glide.h"
#include "engine/animation/Animation.h"
#include "engine/ui/Text.h"
#include "ui/ShopOpener.h"
#include "ui/TutorialAwareButton.h"

namespace velmora::ui {

class CreditsUI : public engine::Component {
public:
    void Fields(engine::FieldList& f) {
        f("Currency", Currency);
        f.Required("CreditsLabel", CreditsLabel);
        f("Button", Button);
        f("ShopType", ShopType);
    }
    /// The counter hops, unless it does already.
    void TriggerIconAnimation();

    void OnActivate() override;
    void OnUpdate() override;

private:
    void Show(double amount);
    void OnIncreased();
    void OnDecreased();
    void HearPayment();
    void OnClicked();

    velmora::Currency Currency = velmora::Currency::Credits;
    engine::Ref<engine::Text> CreditsLabel;
    engine::Ref<TutorialAwareButton> Button;
    velmora::ShopType ShopType = velmora::ShopType::None;

    util::DoubleGlide shown;
    double owned = 0;  // when a payment could last be heard
};

}  // namespace velmora::ui
