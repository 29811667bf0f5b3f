#pragma once

// The store's game service, in the options: signing in and out, the list of the best pilots and the player's
// awards. Says so when the service isn't installed. Hidden on iPhones, which have another service.

#include "ui/LocalizableText.h"
#include "ui/TutorialAwareButton.h"

namespace velmora::ui {

class OptionsGoogleUI : public engine::Component {
public:
    void Fields(engine::FieldList& f) {
        f.Required(FIELDS(SignInButton, SignInText, SignOutText, LoadingSpinner, LeaderboardButton,
                          AchievementsButton, SignedIn, SignedOut, NotWorking));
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
    // One of the following three is visible.
    engine::Ref<LocalizableText> SignedIn, NotWorking;
    engine::Ref<engine::Object> SignedOut;
};

}  // namespace velmora::ui
