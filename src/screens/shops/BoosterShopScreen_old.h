#pragma once

// An empty booster shop that no code and no template opens; BoosterShopScreen is the one in use. A tap beside
// the window or the back key closes it.

#include "ui/Dialog.h"

namespace velmora::ui {

struct BoosterShopScreenOldConfig : ScreenConfig {
    engine::Callback<> EndedCallback;
};

class BoosterShopScreen_old : public ScreenOf<BoosterShopScreenOldConfig, Dialog> {
public:
    void Fields(engine::FieldList& f) { f.Required(FIELDS(ClickCatcher)); }
    void OnCreate() override { WhenTapped<&BoosterShopScreen_old::OnBackKey>(ClickCatcher, this); }

private:
    /// Closes the window, unless the tutorial keeps it open.
    void OnBackKey() override;

    engine::Ref<engine::Button> ClickCatcher;
};

}  // namespace velmora::ui
