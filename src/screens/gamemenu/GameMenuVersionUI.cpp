/*
 * Rebuilds the version line at every update, so the booked and missing counts stay current.
 * BackendState supplies the part in brackets.
 */
#include "screens/gamemenu/GameMenuVersionUI.h"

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
    // With 5120 booked and 3 missing, the line ends in 5120 and then, in brackets, the text of
    // NotSynced with 3 filled in.
    Version->SetText("v" + engine::Platform::Current().version + " - " +
                     pellax::ClientBuildConfigManager::Instance().BuildHash() + " " + std::to_string(booked) +
                     " (" + BackendState() + ")");
}

std::string GameMenuVersionUI::BackendState() const {
    const NimbraGameDBService& backend = NimbraGameDBService::Instance();
    // Until then MissingTransactions isn't consulted; afterwards NotSynced is used even when the
    // count is 0.
    if (!backend.HasReceivedLastServerTransaction()) return Connecting.LocalizedText();
    return util::GameUtil::FillPlaceholders(NotSynced.LocalizedText(),
                                            {std::to_string(backend.MissingTransactions())});
}

}  // namespace velmora::ui
