#pragma once

// Takes the game that the backend has in the place of this device's, and starts anew with it. Until all of it
// has arrived nothing changes here; if it never does, the player is told, and the game goes on as it was.

#include <string>
#include <vector>

#include "core/lifecycle/LoadingBar.h"
#include "engine/Routine.h"
#include "online/line/RequestQueue.h"
#include "online/savegame/NimbraSavegameService.h"
#include "online/savegame/ReceivedGame.h"
#include "ui/OpenScreen.h"
#include "ui/OutdatedClientScreen.h"

namespace velmora {

class SyncDownContext : public engine::Component {
public:
    void Fields(engine::FieldList& f) {
        f("LoadingBar", LoadingBar), f("OutdatedClient", OutdatedClient), f("NotRestored", NotRestored);
    }
    void OnStart() override;
    void OnUpdate() override;

private:
    engine::Routine Restore();
    /// The backend's game should have everything that was played here. Ends, too, when that gets no further.
    engine::Routine WaitForUpload();
    /// Whose game it is; false when nobody said.
    bool ReadRequest();
    engine::Routine LogIn();
    engine::Routine Download();
    /// An account from before there was a database has savegames instead: the game begins anew with them.
    engine::Routine TakeOldSavegames();
    bool BeginWith(std::vector<SaveGameData> savegames);
    engine::Routine Pause(double seconds);
    void OnPart(int status, const std::string& text);
    void TakeGame();
    void OnRestored();
    /// Starts anew. When the game hasn't come, the player is told first.
    void Finish();
    void Reboot();
    void ShowProgress(float progress);

    engine::Ref<velmora::LoadingBar> LoadingBar;
    ScreenReference<OutdatedClientConfig> OutdatedClient;
    ScreenReference<SimpleScreenConfig> NotRestored;

    std::string userId, password;
    std::string authType = "session", token;  // with what the parts are asked for
    bool isRefused = false;                   // and always will be; all else may be better in a moment
    double now = 0;  // seconds of frames: who is away meanwhile takes nothing from the waits
    double giveUpAt = 0;
    bool isMissing = false;                  // the game that somebody has asked for
    std::vector<RequestQueue::Id> requests;  // of the current attempt
    size_t answers = 0;
    bool isBroken = false;  // an answer didn't bring its part, so the whole is worth nothing
    ReceivedGame game;
    bool isOutdated = false;  // a newer version of the game has written what should be read
};

}  // namespace velmora
