/*
 * Asks GooglePlayPlugin for its state in each update and sets the whole panel from the answers, so
 * it needs no listeners for the service and keeps no state of its own. The buttons only start an
 * action, and a later update shows the result. On iOS the panel switches itself off when it is
 * activated.
 */
#include "screens/options/OptionsGoogleUI.h"

#include "core/Phase.h"
#include "engine/Platform.h"
#include "online/account/GooglePlayPlugin.h"

namespace velmora::ui {

REGISTER_COMPONENT(OptionsGoogleUI, Phase::Interface);

void OptionsGoogleUI::OnCreate() {
    SignInButton->Clicked.Add<&OptionsGoogleUI::OnSignInButton>(this);
    LeaderboardButton->Clicked.Add<&OptionsGoogleUI::OnLeaderboardButton>(this);
    AchievementsButton->Clicked.Add<&OptionsGoogleUI::OnAchievementsButton>(this);
}

void OptionsGoogleUI::OnActivate() {
    if (engine::Platform::Current().name == "iOS") return Owner().SetActive(false);
    OnUpdate();
}

void OptionsGoogleUI::OnUpdate() {
    const bool isInstalled = GooglePlayPlugin::IsInstalled(), isAsking = GooglePlayPlugin::IsSigningIn();
    // While signing in is under way, the player counts as signed out. SignInText and SignOutText
    // are then both hidden, and the spinner stands alone.
    const bool isIn = !isAsking && GooglePlayPlugin::IsSignedIn();
    SignInButton->SetInteractable(!isAsking);
    LoadingSpinner->SetActive(isAsking);
    SignInText->SetActive(!isAsking && !isIn);
    SignOutText->SetActive(isIn);
    LeaderboardButton->SetInteractable(isIn);
    AchievementsButton->SetInteractable(isIn);
    SignedIn->Owner().SetActive(isIn);
    SignedIn->SetText(LocalizableText::EscapeMarkup(GooglePlayPlugin::DisplayName()));
    // Together with the lines around it, this shows one of the three parts, provided that nobody
    // is signed in while the service isn't installed.
    SignedOut->SetActive(isInstalled && !isIn);
    NotWorking->Owner().SetActive(!isInstalled);
    NotWorking->SetText(std::string(GooglePlayPlugin::CanBeInstalled() ? "True" : "False"));
}

void OptionsGoogleUI::OnSignInButton() {
    GooglePlayPlugin& service = GooglePlayPlugin::Instance();
    GooglePlayPlugin::IsSignedIn() ? service.SignOut({}) : service.SignIn({});
}
void OptionsGoogleUI::OnLeaderboardButton() { GooglePlayPlugin::ShowLeaderboards(); }
void OptionsGoogleUI::OnAchievementsButton() { GooglePlayPlugin::ShowAchievements(); }

}  // namespace velmora::ui
