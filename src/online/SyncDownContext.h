#pragma once

// Takes the game that the backend has in the place of this device's, and starts anew with it. Until all of it
// has arrived nothing changes here; if it never does, the game goes on as it was.

#include <map>
#include <string>
#include <vector>

#include "core/lifecycle/LoadingBar.h"
#include "engine/Json.h"
#include "engine/Routine.h"
#include "online/RequestQueue.h"

namespace velmora {

class SyncDownContext : public engine::Component {
public:
    void Fields(engine::FieldList& f) { f("LoadingBar", LoadingBar); }
    void OnStart() override;

private:
    engine::Routine Restore();
    /// The backend's game should have everything that was played here.
    engine::Routine WaitForUpload();
    /// Whose game it is; false when nobody said.
    bool ReadRequest();
    engine::Routine LogIn();
    engine::Routine Download();
    engine::Routine Pause(double seconds);
    void OnPart(int status, const std::string& text);
    bool WriteDB();
    void Reboot();
    void ShowProgress(float progress);

    engine::Ref<velmora::LoadingBar> LoadingBar;

    std::string userId, password;
    std::string authType = "session", token;  // with what the parts are asked for
    double giveUpAt = 0;
    std::vector<RequestQueue::Id> requests;  // of the current attempt
    size_t answers = 0;
    std::map<std::string, engine::Json> parts;
};

}  // namespace velmora
