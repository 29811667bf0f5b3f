/*
 * Reports how the player answers a warning or a question, through the callback in the dialog's
 * config. OnCreate connects the buttons, and Init fills in the text and the price and enables or
 * disables the yes button. A yes with a price first has to pass the check for missing crystals.
 */
#include "ui/WarningOverlays.h"

#include "core/texts/GameUtil.h"
#include "ui/ShopOpener.h"

namespace velmora {

REGISTER_COMPONENT(SimpleWarningOverlay);
REGISTER_COMPONENT(GenericWarningOverlay);
REGISTER_COMPONENT(YesNoWarningOverlay);

void WarningOverlay::OnCreate() {
    WhenTapped<&WarningOverlay::Close>(ClickCatcher, this);
    WhenTapped<&WarningOverlay::Close>(CloseButton, this);
}

void WarningOverlay::Close() { CallOnce(config->ClosedCallback); }

void YesNoWarningOverlay::OnCreate() {
    WhenTapped<&YesNoWarningOverlay::No>(ClickCatcher, this);
    if (HeedsTutorial) {
        WhenTapped<&YesNoWarningOverlay::Yes>(YesButton, this);
        WhenTapped<&YesNoWarningOverlay::No>(NoButton, this);
    } else {
        // These taps come from the engine's button inside the TutorialAwareButton, so the
        // tutorial's blocking doesn't apply to them.
        WhenTapped<&YesNoWarningOverlay::Yes>(engine::Ref(&YesButton->Button()), this);
        WhenTapped<&YesNoWarningOverlay::No>(engine::Ref(&NoButton->Button()), this);
    }
}

void YesNoWarningOverlay::Init(const ScreenConfigPtr& opened) {
    ScreenOf::Init(opened);
    // The text can hold a friend's name, so markup in it is escaped and not applied.
    if (Text) Text->SetText(LocalizableText::EscapeMarkup(config->Text));
    if (Price) Price->SetText(util::GameUtil::DoubleToText(config->Price));
    YesButton->SetInteractable(config->CanSayYes);
}

/// Without enough crystals, the player is told how many are missing, and the question stays open.
void YesNoWarningOverlay::Yes() {
    // A price of 0 skips the shop, so a free yes is answered at once.
    if (config->Price > 0 && ShopOpener::OfferMissingCrystals(config->Price)) return;
    CallOnce(config->ClosedCallback, true);
}

}  // namespace velmora
