#pragma once

// Invites the player to sign in to the social network.

#include <optional>

#include "ui/Dialog.h"

namespace velmora::ui {

class FacebookIntroConfig : public ScreenConfig {
public:
    /// Whether the player wants to sign in; none when other code has closed the screen.
    engine::Callback<std::optional<bool>> EndedCallback;
};

class FacebookIntroScreen : public ScreenOf<FacebookIntroConfig, Dialog> {
public:
    void Fields(engine::FieldList& f) { f.Required(FIELDS(ClickCatcher, LoginButton)); }
    void OnCreate() override;

private:
    void OnBackKey() override { Leave(); }
    void Leave() { CallOnce(config->EndedCallback, std::optional(false)); }
    void LogIn() { CallOnce(config->EndedCallback, std::optional(true)); }

    engine::Ref<engine::Button> ClickCatcher;
    engine::Ref<TutorialAwareButton> LoginButton;
};

}  // namespace velmora::ui
