#pragma once

// The first version of the booster shop. Nothing opens it any more, and it sells nothing; it can only be
// left, by a tap beside it or by the back key.

#include "ui/Dialog.h"

namespace velmora::ui {

struct BoosterShopScreenOldConfig : ScreenConfig {
    engine::Callback<> EndedCallback;
};

class BoosterShopScreen_old : public ScreenOf<BoosterShopScreenOldConfig, Dialog> {
public:
    void Fields(engine::FieldList& f) { f.Required("ClickCatcher", ClickCatcher); }
    void OnCreate() override { WhenTapped<&BoosterShopScreen_old::OnBackKey>(ClickCatcher, this); }

private:
    /// Closes the window, unless the tutorial keeps it open.
    void OnBackKey() override;

    engine::Ref<engine::Button> ClickCatcher;
};

}  // namespace velmora::ui
