#pragma once

// Says why nothing was bought. Pending payments and purchases that the player has cancelled have texts of
// their own, without an error number.

#include "device/PurchaseService.h"
#include "ui/Dialog.h"
#include "ui/LocalizableText.h"

namespace velmora::ui {

class PurchaseFailedConfig : public ScreenConfig {
public:
    engine::Callback<> CloseCallback;
    PurchaseFailureReason Reason = PurchaseFailureReason::Unknown;
};

class PurchaseFailedScreen : public ScreenOf<PurchaseFailedConfig, Dialog> {
public:
    void Fields(engine::FieldList& f) {
        f.Required(FIELDS(Button, UserCanencelledText, PendingText, ErrorText));
    }
    void OnCreate() override;
    void Init(const ScreenConfigPtr& given) override;

private:
    void OnBackKey() override { onButtonClicked(); }
    void onButtonClicked() { CallOnce(config->CloseCallback); }

    engine::Ref<TutorialAwareButton> Button;
    engine::Ref<engine::Text> UserCanencelledText, PendingText;
    engine::Ref<LocalizableText> ErrorText;  // with the number of the reason
};

}  // namespace velmora::ui
