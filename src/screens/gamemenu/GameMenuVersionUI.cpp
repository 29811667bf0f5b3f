#include "screens/gamemenu/GameMenuVersionUI.h"

#include <algorithm>

#include "core/ClientBuildConfig.h"
#include "core/Phase.h"
#include "core/texts/GameUtil.h"
#include "engine/Platform.h"
#include "gamedb/TransactionDBManager.h"
#include "online/savegame/NimbraGameDBService.h"

namespace velmora::ui {

REGISTER_COMPONENT(GameMenuVersionUI, Phase::Interface);

void GameMenuVersionUI::OnUpdate() {
    const uint64_t booked = transaction::TransactionDBManager::Instance().LatestLiveTransaction();
    Version->SetText("v" + engine::Platform::Current().version + " - " +
                     pellax::ClientBuildConfigManager::Instance().BuildHash() + " " + std::to_string(booked) +
                     " (" + BackendState(booked) + ")");
}

std::string GameMenuVersionUI::BackendState(uint64_t booked) const {
    const NimbraGameDBService& backend = NimbraGameDBService::Instance();
    if (!backend.HasReceivedLastServerTransaction()) return Connecting.LocalizedText();
    // The backend can be ahead of this device. Then nothing is missing.
    const uint64_t missing = booked - std::min(booked, backend.LastServerTransaction());
    return util::GameUtil::FillPlaceholders(NotSynced.LocalizedText(), {std::to_string(missing)});
}

}  // namespace velmora::ui
