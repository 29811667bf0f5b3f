#include "screens/gamemenu/GameMenuVersionUI.h"

#include "core/ClientBuildConfig.h"
#include "core/Phase.h"
#include "engine/Platform.h"
#include "gamedb/TransactionDBManager.h"
#include "online/NimbraGameDBService.h"

namespace velmora::ui {

REGISTER_COMPONENT(GameMenuVersionUI, Phase::Interface);

GameMenuVersionUI::Bookings GameMenuVersionUI::Now() {
    Bookings now{transaction::TransactionDBManager::Instance().LatestLiveTransaction(), {}};
    const NimbraGameDBService& backend = NimbraGameDBService::Instance();
    // A backend that is ahead has everything.
    if (backend.HasReceivedLastServerTransaction())
        now.notSynced = now.live - std::min(now.live, backend.LastServerTransaction());
    return now;
}

void GameMenuVersionUI::OnUpdate() {
    const Bookings now = Now();
    if (shown == now) return;
    shown = now;
    Version->SetText(
        "v" + engine::Platform::Current().version + " - " +
        pellax::ClientBuildConfigManager::Instance().BuildHash() + " " + std::to_string(now.live) +
        (now.notSynced ? " (Not synced: " + std::to_string(*now.notSynced) + ")" : " (Connecting...)"));
}

}  // namespace velmora::ui
