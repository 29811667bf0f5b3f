#pragma once

// The store's game service, in the options: the way in and out, the best pilots and the player's awards.
// Where the service is missing, this says so; an iPhone has another one.

#include "ui/LocalizableText.h"
#include "ui/TutorialAwareButton.h"

namespace velmora::ui {

class OptionsGoogleUI : public engine::Component {
public:
    void Fields(engine::FieldList& f) {
        f.Required("SignInButton", SignInButton), f.Required("SignInText", SignInText);
        f.Required("SignOutText", SignOutText), f.Required("LoadingSpinner", LoadingSpinner);
        f.Required("LeaderboardButton", LeaderboardButton);
        f.Required("AchievementsButton", AchievementsButton);
        f.Required("SignedIn", SignedIn), f.Required("SignedOut", SignedOut);
        f.Required("NotWorking", NotWorking);
    }
    void OnCreate() override;
    void OnActivate() override;
    void OnUpdate() override;

private:
    void OnSignInButton();
    void OnLeaderboardButton();
    void OnAchievementsButton();

    engine::Ref<TutorialAwareButton> SignInButton, LeaderboardButton, AchievementsButton;
    engine::Ref<engine::Object> SignInText, SignOutText, LoadingSpinner;
    // One of them is seen: as whom, or that nobody is, or that the service doesn't work.
    engine::Ref<LocalizableText> SignedIn, NotWorking;
    engine::Ref<engine::Object> SignedOut;
};

}  // namespace velmora::ui
