#pragma once

// Shown when a player signs in to an account that already has another savegame. The player chooses which of
// the two to continue, or signs out again and keeps both.

#include <optional>

#include "ui/Dialog.h"
#include "ui/LocalizableText.h"

namespace velmora::ui {

enum class FacebookConflictResolution { Logout, UseCloud, UseLocal };

class FacebookConflictConfig : public ScreenConfig {
public:
    engine::Callback<std::optional<FacebookConflictResolution>> EndedCallback;  // none: closed by other code
    double LocalUserHighestSector = 0, LocalUserDimension = 0;
    std::string RemoteUserHighestSector, RemoteUserDimension;  // empty when there is no game
};

class FacebookConflictScreen : public ScreenOf<FacebookConflictConfig, Dialog> {
public:
    void Fields(engine::FieldList& f) {
        f.Required(FIELDS(UseCloudButton, UseLocalButton, LogoutButton, LocalUserData, RemoteUserData));
    }
    void OnCreate() override;
    void Show(bool firstTime) override;

private:
    template <FacebookConflictResolution resolution>
    void Answer() {
        CallOnce(config->EndedCallback, std::optional(resolution));
    }
    void OnBackKey() override { Answer<FacebookConflictResolution::Logout>(); }

    engine::Ref<TutorialAwareButton> UseCloudButton, UseLocalButton, LogoutButton;
    engine::Ref<LocalizableText> LocalUserData, RemoteUserData;
};

}  // namespace velmora::ui
