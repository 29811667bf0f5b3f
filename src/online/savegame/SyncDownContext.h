#pragma once

// Replaces this device's game by the backend's copy, and starts again with that. Nothing changes until all of
// it has arrived; if it never does, the player is told, and this device's game goes on as it was.

#include <string>
#include <vector>

#include "core/lifecycle/LoadingBar.h"
#include "engine/Routine.h"
#include "online/requests/RequestQueue.h"
#include "online/savegame/NimbraSavegameService.h"
#include "online/savegame/ReceivedGame.h"
#include "ui/OpenScreen.h"
#include "ui/OutdatedClientScreen.h"

namespace velmora {

class SyncDownContext : public engine::Component {
public:
    void Fields(engine::FieldList& f) { f(FIELDS(LoadingBar, OutdatedClient, NotRestored)); }
    void OnStart() override;
    void OnUpdate() override;

private:
    engine::Routine Restore();
    /// Waits until the backend has everything that was played on this device. Gives up when the upload makes
    /// no progress for long.
    engine::Routine WaitForUpload();
    /// Reads which account's game was requested; false when that isn't known.
    bool ReadRequest();
    engine::Routine LogIn();
    engine::Routine Download();
    /// If the account is older than the game's database, it has savegame files: starts a new game from them
    /// and ends the restore. If they need a newer version of the game, it only tells the player.
    engine::Routine TakeOldSavegames();
    bool StartFromSavegames(std::vector<SaveGameData> savegames);
    engine::Routine Pause(double seconds);
    void OnPart(int status, const std::string& text);
    void TakeGame();
    void OnRestored();
    /// Restarts the game. If the restore has failed, the player is told first.
    void Finish();
    void Reboot();
    void ShowProgress(float progress);

    engine::Ref<velmora::LoadingBar> LoadingBar;
    ScreenReference<OutdatedClientConfig> OutdatedClient;
    ScreenReference<SimpleScreenConfig> NotRestored;

    std::string userId, password;
    std::string authType = "session", token;  // credentials for requesting the parts
    bool isRefused = false;                   // the credentials were rejected, so a retry is useless
    double now = 0;  // seconds of frames, so that timeouts don't run while the game is in the background
    double giveUpAt = 0;
    bool isMissing = false;  // a game was requested, and wasn't restored yet
    size_t answers = 0;      // to the requests of the current attempt
    bool isBroken = false;   // a response lacked its part, so the download has to start again
    ReceivedGame game;
};

}  // namespace velmora
