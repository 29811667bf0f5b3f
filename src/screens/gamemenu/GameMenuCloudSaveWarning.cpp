/*
 * Runs a small state machine that starts anew at each activation: Checking until the last server
 * transaction is known, then Synced or Syncing, and from Syncing to Synced when nothing is
 * missing. CheckWarning picks the first state after Checking, and ShowState displays it. Fast
 * sync, once turned on here, stays on until OnDeactivate.
 */
#include "screens/gamemenu/GameMenuCloudSaveWarning.h"

#include <algorithm>

#include "core/Phase.h"
#include "online/savegame/NimbraGameDBService.h"

namespace velmora::ui {

REGISTER_COMPONENT(GameMenuCloudSaveWarning, Phase::Interface);

void GameMenuCloudSaveWarning::OnActivate() {
    CheckWarning();
    // Duration 0 puts the bar in place at once, while later updates let it glide.
    ShowState(0);
}

void GameMenuCloudSaveWarning::OnUpdate() {
    if (state == State::Checking) CheckWarning();
    ShowState(0.2f);
}

void GameMenuCloudSaveWarning::OnDeactivate() { NimbraGameDBService::Instance().SetFastSyncMode(false); }

void GameMenuCloudSaveWarning::CheckWarning() {
    state = State::Checking;
    diff = 0;
    NimbraGameDBService& backend = NimbraGameDBService::Instance();
    if (!backend.HasReceivedLastServerTransaction()) return;
    diff = backend.MissingTransactions();
    state = diff == 0 ? State::Synced : State::Syncing;
    if (state == State::Syncing) backend.SetFastSyncMode(true);
}

void GameMenuCloudSaveWarning::ShowState(float duration) {
    ConnectingText->SetActive(state == State::Checking);
    ProgressText->Owner().SetActive(state == State::Syncing);
    LoadingSpinner->SetActive(state != State::Synced);
    OKIcon->SetActive(state == State::Synced), OKText->SetActive(state == State::Synced);

    float progress = state == State::Synced ? 1 : 0;
    if (state == State::Syncing) {
        // With 40 missing at first and 10 now, the bar is at 1 - 10 / 40 = 0.75 and the text gets
        // 75; diff can't be 0 while Syncing.
        const uint64_t missing = NimbraGameDBService::Instance().MissingTransactions();
        // New transactions are booked meanwhile, so more can be missing than at first.
        progress = std::max(0.0f, 1 - static_cast<float>(missing) / static_cast<float>(diff));
        // Takes effect at the next call, which shows the icon; this one still shows 100.
        if (missing == 0) state = State::Synced;
        ProgressText->SetText(static_cast<int>(progress * 100));
    }
    ProgressBar->SetProgress(progress, duration);
}

}  // namespace velmora::ui
