#pragma once

// Offers crystals for an advertisement, a few times a day. The code that opens this screen shows the reward
// afterwards, and makes the next offer.

#include "screens/AdButton.h"
#include "screens/gifts/FreeCrystalConfig.h"
#include "ui/Dialog.h"
#include "ui/LocalizableText.h"

namespace velmora::ui {

class FreeCrystalScreen : public ScreenOf<FreeCrystalConfig, Dialog> {
public:
    void Fields(engine::FieldList& f) { f.Required(FIELDS(CloseButton, Amount, AdUi)); }
    void OnCreate() override;
    void Show(bool firstTime) override;
    void OnUpdate() override;

private:
    void OnBackKey() override { OnCloseButton(); }
    void OnCloseButton() { CallOnce(config->ClosedCallback, false); }
    void OnAdClosed(bool watched);

    engine::Ref<TutorialAwareButton> CloseButton;
    engine::Ref<LocalizableText> Amount;
    engine::Ref<AdButton> AdUi;
};

/// Shows how many of these offers are left today.
class FreeCrystalCountUI : public engine::Component {
public:
    void Fields(engine::FieldList& f) { f.Required(FIELDS(Text)); }
    void OnActivate() override { OnUpdate(); }
    void OnUpdate() override;

private:
    engine::Ref<LocalizableText> Text;
};

}  // namespace velmora::ui
