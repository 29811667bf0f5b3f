/*
 * Shows whether the player is signed in to Facebook, and with which name and picture. FBManager
 * holds that state; its events lead to Refresh, which sets all parts of the panel together, while
 * OnUpdate asks for data that is still missing. The button only starts signing in or out.
 */
#include "screens/options/OptionsFacebookUI.h"

#include "core/Phase.h"
#include "online/account/FBManager.h"
#include "ui/LocalizableText.h"

namespace velmora::ui {

REGISTER_COMPONENT(OptionsFacebookUI, Phase::Interface);

void OptionsFacebookUI::OnCreate() { LoginButton->Clicked.Add<&OptionsFacebookUI::OnLoginButton>(this); }

void OptionsFacebookUI::OnActivate() {
    Listen<&OptionsFacebookUI::Refresh>(FBManager::Instance().SignInStatusChanged);
    Listen<&OptionsFacebookUI::Refresh>(FBManager::Instance().UserDataReceived);
    // Shows the present state, as the events report only later changes.
    Refresh();
}

/// Requests the picture and the name while they are missing. UserDataReceived is raised when they arrive.
void OptionsFacebookUI::OnUpdate() {
    FBManager& network = FBManager::Instance();
    if (!network.IsLoggedIn() || network.UserDataAvailable()) return;
    network.UserImage();
    network.UserName();
}

void OptionsFacebookUI::Refresh() {
    FBManager& network = FBManager::Instance();
    const bool isIn = network.IsLoggedIn();
    // Null when signed out and also while the picture is missing; DefaultImage is shown in both
    // cases.
    const auto image = isIn ? network.UserImage() : nullptr;
    LoginText->SetActive(!isIn), LogoutText->SetActive(isIn), NotSignedInGroup->SetActive(!isIn);
    DefaultImage->SetActive(!image);
    UserImage->Owner().SetActive(image != nullptr);
    UserImage->SetSprite(image);
    // Escaped, so that markup characters in a player's name are shown as text.
    UserName->SetText(isIn ? LocalizableText::EscapeMarkup(network.UserName()) : "");
}

void OptionsFacebookUI::OnLoginButton() {
    FBManager& network = FBManager::Instance();
    network.IsLoggedIn() ? network.LogOut() : network.LogIn({});
}

}  // namespace velmora::ui
