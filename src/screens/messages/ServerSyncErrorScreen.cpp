/*
 * Holds the game's time at zero while the screen is updated and offers two buttons: one starts
 * loading the stored savegame through the SyncDown state, the other writes to the support.
 */
#include "screens/messages/ServerSyncErrorScreen.h"

#include "core/lifecycle/Lifecycle.h"
#include "core/scene/InterSceneContext.h"
#include "core/time/TimeManager.h"
#include "ui/GameLinks.h"

namespace velmora::ui {

REGISTER_COMPONENT(ServerSyncErrorScreen);

void ServerSyncErrorScreen::OnCreate() {
    RestoreButton->Clicked.Add<&ServerSyncErrorScreen::Restore>(this);
    SupportButton->Clicked.Add<&ServerSyncErrorScreen::WriteToSupport>(this);
}

// Stops the time at once, without waiting for the first update.
void ServerSyncErrorScreen::Show(bool) { OnUpdate(); }
void ServerSyncErrorScreen::OnUpdate() { TimeManager::Instance().SetTimeFactor(0); }

void ServerSyncErrorScreen::Restore() {
    // Set before the switch, so that the value is there when SyncDown begins.
    util::InterSceneContext::Instance().Set(util::SceneKeys::SyncAuth, "SESSIONID");
    Lifecycle::Instance().switchState(LifecycleState::SyncDown);
}

void ServerSyncErrorScreen::WriteToSupport() { GameLinks::WriteToSupport("Starward Drift Sync Error"); }

}  // namespace velmora::ui
