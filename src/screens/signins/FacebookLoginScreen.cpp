/*
 * Shows one of three states: signed out, signed in without user data, or signed in with name and
 * picture. Refresh reads the state from FBManager on opening and whenever one of its two events is
 * raised, so OnButton doesn't have to update the screen itself. The same button signs in or out,
 * depending on the state at the time of the tap.
 */
#include "screens/signins/FacebookLoginScreen.h"

#include "online/account/FBManager.h"
#include "screens/signins/FacebookHelper.h"
#include "ui/LocalizableText.h"

namespace velmora::ui {

REGISTER_COMPONENT(FacebookLoginScreen);

void FacebookLoginScreen::OnCreate() {
    MenuScreen::OnCreate();
    WhenTapped<&FacebookLoginScreen::OnButton>(Button, this);
    WhenTapped<&FacebookLoginScreen::OnLikeUsButton>(LikeUsButton, this);
}

void FacebookLoginScreen::Show(bool) {
    Listen<&FacebookLoginScreen::Refresh>(FBManager::Instance().UserDataReceived);
    Listen<&FacebookLoginScreen::Refresh>(FBManager::Instance().SignInStatusChanged);
    Refresh();
}

void FacebookLoginScreen::Refresh() {
    FBManager& network = FBManager::Instance();
    // User data counts only during a session, so a name or picture still held after signing out
    // isn't shown.
    const bool isIn = network.IsLoggedIn(), isKnown = isIn && network.UserDataAvailable();
    Login->SetActive(!isIn), DefaultPicture->SetActive(!isKnown), NotSignedInText->SetActive(!isIn);
    Logout->SetActive(isIn), SignedInText->SetActive(isIn);
    UserName->Owner().SetActive(isIn);
    ProfilePicture->Owner().SetActive(isKnown);
    // Escaped, so that markup characters in a name appear as text. The empty string removes an
    // earlier name while the new one isn't known.
    UserName->SetText(isKnown ? LocalizableText::EscapeMarkup(network.UserName()) : "");
    if (isKnown) ProfilePicture->SetSprite(network.UserImage());
}

void FacebookLoginScreen::OnButton() {
    FBManager& network = FBManager::Instance();
    if (network.IsLoggedIn()) return network.LogOut();
    // The callback keeps this opening's config: when the answer comes, the screen may have been closed, or
    // opened again with another config.
    network.LogIn(engine::Callback<bool>::Do([opened = config](bool isIn) {
        // Only a failed sign-in ends the screen here; after a success it is left open.
        if (!isIn) CallOnce(opened->ClosedCallback);
    }));
}

void FacebookLoginScreen::OnLikeUsButton() { FacebookHelper::OpenFacebookPage(); }

}  // namespace velmora::ui
