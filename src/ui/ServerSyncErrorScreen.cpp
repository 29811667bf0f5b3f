/*
 * Sets the time factor to 0 when shown and offers two ways on: one button switches the lifecycle
 * to SyncDown, the other opens a mail to support with its subject filled in.
 */
#include "ui/ServerSyncErrorScreen.h"

#include "core/lifecycle/Lifecycle.h"
#include "core/scene/InterSceneContext.h"
#include "core/time/TimeManager.h"
#include "engine/web/Links.h"
#include "engine/web/Web.h"
#include "gamedb/TransactionDBManager.h"
#include "gamedb/model/UserData.h"
#include "rules/GameContext.h"
#include "ui/GameLinks.h"

using engine::Callback;

namespace velmora {

REGISTER_COMPONENT(ServerSyncErrorScreen);

void ServerSyncErrorScreen::OnCreate() {
    RestoreButton->Clicked += Callback<TutorialAwareButton&>::Of<&ServerSyncErrorScreen::Restore>(this);
    SupportButton->Clicked +=
        Callback<TutorialAwareButton&>::Of<&ServerSyncErrorScreen::WriteToSupport>(this);
}

void ServerSyncErrorScreen::Show(bool) { TimeManager::Instance().SetTimeFactor(0); }

void ServerSyncErrorScreen::Restore(TutorialAwareButton&) {
    // Set before the switch, so that the value is already there if the new state reads it at once.
    util::InterSceneContext::Instance().Set(util::SceneKeys::SyncAuth, "SESSIONID");
    Lifecycle::Instance().switchState(LifecycleState::SyncDown);
}

void ServerSyncErrorScreen::WriteToSupport(TutorialAwareButton&) {
    std::string subject = "Starward Drift Sync Error";
    // Without a user name the handle is left out, and the subject ends with "Error".
    const bool hasHandle = !transaction::TransactionDBManager::Instance().User().UserName.empty();
    if (hasHandle) subject += " " + GameContext::UserHandle();
    std::string address = std::string("mailto:") + GameLinks::kSupportMail + "?subject=";
    // For example, "Sync+Error" becomes "Sync%20Error".
    for (const char letter : engine::UrlEscape(subject))
        letter == '+' ? address += "%20" : address += letter;  // mail programs would show the plus
    engine::OpenLink(address);
}

}  // namespace velmora
