#pragma once

// The game's main request queue to its backend. Most online services share it, so the backend gets their
// requests in order. It also has timers for those services, and knows the backend's time.

#include <vector>

#include "core/scene/SingleComponent.h"
#include "online/requests/RequestQueue.h"

namespace velmora {

class NimbraService : public SingleComponent<NimbraService>, public RequestQueue {
public:
    static constexpr const char* kObjectName = "NimbraService";

    /// The backend's address, which the program sets before the game starts. Empty: there is none.
    static inline std::string NimbraURL;

    NimbraService();
    void OnUpdate() override;

    void AddIntervall10Callback(engine::Callback<> callback) {
        every10Seconds.callbacks += std::move(callback);
    }
    void RemoveIntervall10Callback(const engine::Callback<>& callback) {
        every10Seconds.callbacks -= callback;
    }
    void AddIntervall60Callback(engine::Callback<> callback) {
        every60Seconds.callbacks += std::move(callback);
    }
    void RemoveIntervall60Callback(const engine::Callback<>& callback) {
        every60Seconds.callbacks -= callback;
    }
    void AddIntervall300Callback(engine::Callback<> callback) {
        every300Seconds.callbacks += std::move(callback);
    }
    void RemoveIntervall300Callback(const engine::Callback<>& callback) {
        every300Seconds.callbacks -= callback;
    }
    /// Runs it once, that many seconds from now.
    void ScheduleAction(float seconds, engine::Callback<> action) {
        scheduledActions.push_back({std::move(action), seconds});
    }

    /// Hands over the answer of a request that was started elsewhere, once it is there.
    void AddExternalRequest(std::shared_ptr<engine::WebRequest> request,
                            engine::Callback<const engine::WebRequest&> callback) {
        externalRequests.push_back({std::move(request), std::move(callback)});
    }

    /// The backend's time, in the player's time zone.
    engine::DateTime GetServerTime() const;
    /// The time since the backend last sent its time; longer than any timeout if it never did.
    engine::TimeSpan LastServerResponse() const;

    /// While a game is being restored, services don't poll the backend.
    bool IsExclusiveMode() const { return isExclusiveMode; }
    void SwitchExclusiveMode() { isExclusiveMode = true; }
    void SwitchPublicMode() { isExclusiveMode = false; }

private:
    struct Interval {
        float period;
        float elapsed = 0;
        engine::Event<> callbacks;

        void Pass(float seconds);
    };
    struct ScheduledAction {
        engine::Callback<> action;
        float timeLeft;
    };
    struct ExternalWWW {
        std::shared_ptr<engine::WebRequest> request;
        engine::Callback<const engine::WebRequest&> callback;
    };
    void CompleteExternalRequests();
    void RunScheduledActions(float seconds);

    Interval every10Seconds{10}, every60Seconds{60}, every300Seconds{300};
    std::vector<ScheduledAction> scheduledActions;
    std::vector<ExternalWWW> externalRequests;
    bool isExclusiveMode = false;
};

}  // namespace velmora
