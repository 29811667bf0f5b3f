#pragma once

// A minimal lifecycle for scenes that run without the start of the whole game: it reports when the player
// comes and leaves, and calls back in the next frame. No scene uses it yet.

#include <vector>

#include "app/PlaySession.h"
#include "core/scene/SingleComponent.h"

namespace velmora {

class GameLifecycle : public SingleComponent<GameLifecycle>, private PlaySession {
public:
    static constexpr const char* kObjectName = "Lifecycle";

    /// Does nothing: the call of Instance() has already created the component.
    void Initialize() {}
    void OnNextFrame(engine::Callback<> callback) { nextFrameCallbacks.push_back(std::move(callback)); }

    void OnCreate() override;
    void OnStart() override { trackSessionStart(); }
    void OnUpdate() override;

private:
    void OnApplicationPause(bool pause) { pause ? trackSessionEnd() : trackSessionStart(); }

    std::vector<engine::Callback<>> nextFrameCallbacks;
};

}  // namespace velmora
