#pragma once

// Shows how much the player has of one currency. The number rolls to its new value, and a tap opens the shop
// that sells more. The object's audio source plays once for each payment, whichever screen it was made in.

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
        f.Required(FIELDS(CreditsLabel));
        f(FIELDS(Currency, Button, ShopType));
    }
    /// Plays the counter's animation, unless it is already playing.
    void TriggerIconAnimation();

    void OnActivate() override;
    void OnUpdate() override;

private:
    void Show(double amount);
    void OnIncreased();
    void OnDecreased();
    void PlayPaymentSound();
    void OnClicked();

    velmora::Currency Currency = velmora::Currency::Credits;
    engine::Ref<engine::Text> CreditsLabel;
    engine::Ref<TutorialAwareButton> Button;
    velmora::ShopType ShopType = velmora::ShopType::None;

    util::DoubleGlide shown;
    double owned = 0;  // the amount at the last check for a payment
};

}  // namespace velmora::ui
