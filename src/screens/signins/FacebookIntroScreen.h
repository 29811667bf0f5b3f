#pragma once

// Invites the player to sign in to the community.

#include "ui/Dialog.h"

namespace velmora::ui {

class FacebookIntroConfig : public ScreenConfig {
public:
    engine::Callback<bool> EndedCallback;  // whether the player wants to
};

class FacebookIntroScreen : public ScreenOf<FacebookIntroConfig, Dialog> {
public:
    void Fields(engine::FieldList& f) {
        f.Required("ClickCatcher", ClickCatcher), f.Required("LoginButton", LoginButton);
    }
    void OnCreate() override;

private:
    void OnBackKey() override { Leave(); }
    void Leave() { CallOnce(config->EndedCallback, false); }
    void LogIn() { CallOnce(config->EndedCallback, true); }

    engine::Ref<engine::Button> ClickCatcher;
    engine::Ref<TutorialAwareButton> LoginButton;
};

}  // namespace velmora::ui
