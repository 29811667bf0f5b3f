#pragma once

// The game's own time. A factor slows, stops or speeds up everything that plays; a second one slows only what
// isn't the player's: enemies, their shots, the event boss. Menus fade the first one to 0, and back to 1 when
// they close. Fights and effects read their frame time here, never from the engine.
//
//     clock      stands still     what runs on it
//     Default    in menus         the player's ship, its guns, shots and abilities; when enemies switch their
//                                 beams on and off; the level; cameras, backgrounds
//     NonPlayer  in menus and     enemies and their movement, guns, shots and beams; whatever is on the
//                time stops       layers Enemy and EnemyProjectile
//     Real       never            the interface; fades of the factors themselves; whatever is measured
//                                 in real seconds
//
// Code that can run on any of them calls DeltaTime(clock).

#include <vector>

#include "core/easing/Glide.h"
#include "core/events/CallList.h"
#include "core/scene/SingleComponent.h"

namespace velmora {

/// The menus on screen: as long as they need the game to stand still, closing one of them doesn't resume it.
class PausingMenus {
public:
    virtual ~PausingMenus() = default;
    virtual bool KeepGameStopped() const = 0;
};

class TimeManager : public SingleComponent<TimeManager> {
public:
    static constexpr const char* kObjectName = "TimeManager";

    enum class TimeManagerSources : int32_t { Default, NonPlayer, Real };
    using Clock = TimeManagerSources;

    /// This frame's length in game time.
    static float DeltaTime() { return Instance().Current().deltaTime; }
    static float NonPlayerDeltaTime() { return Instance().Current().npDeltaTime; }
    static float DeltaTime(Clock clock);

    float TimeFactor() const { return timeFactor.Value(); }
    /// The speed of everything that isn't the player's: the product of both factors.
    float NonPlayerTimeFactor() const { return npTimeFactor.Value() * timeFactor.Value(); }
    /// Setting a factor ends its fade.
    void SetTimeFactor(float value);
    void SetNonPlayerTimeFactor(float value);
    /// Fades run in real time, or a stopped game could never start again.
    void FadeTimeFactor(float value, float duration, util::SplineEasing easing);
    void FadeNonPlayerTimeFactor(float value, float duration, util::SplineEasing easing);

    /// OpenScreen (ui/OpenScreen.h) calls these two itself, for menus that pause the game.
    void StopForMenu() { FadeTimeFactor(0, 0.3f, util::SplineEasing::CubicOut); }
    /// After a menu has closed: the game runs on, unless other menus still keep it stopped.
    void HandleMenuScreenPopEvent();
    void SetPausingMenus(engine::Ref<PausingMenus> menus) { pausingMenus = std::move(menus); }

    /// Calls back once, after that many seconds of real time. Of those due in the same frame, the one that
    /// was added last is called first.
    void Wait(float time, engine::Callback<> callback) { timers.push_back({time, std::move(callback)}); }
    /// Called each frame with its game time, but not while the game is stopped.
    void AddDeltaTimeCallback(engine::Callback<float> callback) { updateCallbacks.Add(std::move(callback)); }
    void RemoveDeltaTimeCallback(const engine::Callback<float>& callback) {
        updateCallbacks.Remove(callback);
    }
    /// Called each frame with its real time.
    void AddRealtimeCallback(engine::Callback<float> callback) { realtimeCallbacks.Add(std::move(callback)); }
    void RemoveRealtimeCallback(const engine::Callback<float>& callback) {
        realtimeCallbacks.Remove(callback);
    }
    /// Calls back once, at the end of the next update.
    void OnNextFrame(engine::Callback<> callback) { nextFrameCallbacks.Add(std::move(callback)); }

    static bool CutsceneActive() { return cutsceneActive; }
    static void SetCutsceneActive(bool active) { cutsceneActive = active; }

    void OnUpdate() override;

private:
    struct TimerConfig {
        float TimeToWait;
        engine::Callback<> Callback;
    };

    /// Up to date even after a factor was changed within this frame.
    const TimeManager& Current() {
        if (dirty) ComputeFrameTimes();
        return *this;
    }
    void ComputeFrameTimes();
    void RunTimers(float frameTime);

    util::Glide timeFactor{1};
    util::Glide npTimeFactor{1};
    float deltaTime = 0;
    float npDeltaTime = 0;
    bool dirty = true;
    std::vector<TimerConfig> timers;
    CallList<float> updateCallbacks;
    CallList<float> realtimeCallbacks;
    CallList<> nextFrameCallbacks;
    engine::Ref<PausingMenus> pausingMenus;
    static inline bool cutsceneActive = false;
};

}  // namespace velmora
