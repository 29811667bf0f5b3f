#pragma once

// The player's account in the social network: name and picture, and buttons to sign in or out and to open
// the game's page.

#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "ui/MenuScreen.h"

namespace velmora::ui {

class FacebookLoginScreen : public MenuScreen {
public:
    void Fields(engine::FieldList& f) {
        MenuScreen::Fields(f);
        f.Required(FIELDS(Button, LikeUsButton, Login, Logout, ProfilePicture, DefaultPicture, SignedInText,
                          NotSignedInText, UserName));
    }
    void OnCreate() override;
    void Show(bool firstTime) override;

private:
    void OnButton();
    void OnLikeUsButton();
    void Refresh();

    engine::Ref<TutorialAwareButton> Button, LikeUsButton;
    engine::Ref<engine::Object> Login, Logout;  // what the button says
    engine::Ref<engine::Image> ProfilePicture;
    engine::Ref<engine::Object> DefaultPicture, SignedInText, NotSignedInText;
    engine::Ref<engine::Text> UserName;
};

}  // namespace velmora::ui
