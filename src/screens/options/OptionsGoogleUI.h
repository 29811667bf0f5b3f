#pragma once

// The store's game service, in the options: the way in and out, the best pilots and the player's awards. It
// isn't there on a device without the service.

#include "engine/ui/Text.h"
#include "ui/TutorialAwareButton.h"

namespace velmora::ui {

class OptionsGoogleUI : public engine::Component {
public:
    void Fields(engine::FieldList& f) {
        f.Required("SignInButton", SignInButton), f.Required("SignInText", SignInText);
        f.Required("SignOutText", SignOutText), f.Required("LoadingSpinner", LoadingSpinner);
        f.Required("LeaderboardButton", LeaderboardButton);
        f.Required("AchievementsButton", AchievementsButton);
        f.Required("UserName", UserName), f.Required("NotSignedIn", NotSignedIn);
    }
    void OnCreate() override;
    void OnActivate() override;
    void OnUpdate() override;

private:
    void OnSignInButton();
    void OnLeaderboardButton();
    void OnAchievementsButton();

    engine::Ref<TutorialAwareButton> SignInButton, LeaderboardButton, AchievementsButton;
    engine::Ref<engine::Object> SignInText, SignOutText, LoadingSpinner, NotSignedIn;
    engine::Ref<engine::Text> UserName;
};

}  // namespace velmora::ui
