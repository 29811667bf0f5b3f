#pragma once

// The options' panel for the social network: the player's name and picture, and a button to sign in or out.

#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "ui/TutorialAwareButton.h"

namespace velmora::ui {

class OptionsFacebookUI : public engine::Component {
public:
    void Fields(engine::FieldList& f) {
        f.Required(
            FIELDS(UserImage, DefaultImage, UserName, NotSignedInGroup, LoginButton, LoginText, LogoutText));
    }
    void OnCreate() override;
    void OnActivate() override;
    void OnUpdate() override;

private:
    void OnLoginButton();
    void Refresh();

    engine::Ref<engine::Image> UserImage;
    engine::Ref<engine::Text> UserName;
    engine::Ref<engine::Object> DefaultImage, NotSignedInGroup, LoginText, LogoutText;
    engine::Ref<TutorialAwareButton> LoginButton;
};

}  // namespace velmora::ui
