#pragma once

// Facts about this installation and this run of the game that are needed in many places.

#include <cstdint>
#include <string>

#include "engine/Time.h"
#include "rules/Manager.h"

namespace velmora {

class GameContext : public Manager<GameContext> {
public:
    /// Starts counting the time played. Further calls do nothing.
    void Initialize();
    /// Whole seconds of real time since this start of the game.
    int64_t Playtime() const { return playtime; }

    /// The player's A/B test group.
    const std::string& ABGroup() const;
    /// The version that was installed first.
    const std::string& InstallVersion() const;
    /// The name from the game menu, which friends see, not that of the player's pass (backend/Passes.h).
    /// "Player-" and the account's handle for those who didn't choose one.
    std::string PlayerName() const;
    /// The short form of the account's id that players can tell each other: "3F2A-90BC".
    static std::string UserHandle();
    static std::string HandleOf(const std::string& userId);
    /// The name that other players see. `written` is empty for a player who didn't choose one.
    static std::string NameOf(const std::string& written, const std::string& userId);

    // The question for a rating

    int RatingPopupShownCount() const;
    bool RatingPopupAnswered() const;
    engine::DateTime RatingPopupViewTime() const;  // UTC, the last time it was shown

    /// The start of the time away that isn't paid yet: until then the player has played, or was paid. The
    /// time of the installation when nothing is stored yet.
    engine::DateTime IdleSuspendtime() const;
    /// Whether earnings of the time away are waiting to be taken.
    bool PendingIdleReward() const { return pendingIdleReward; }
    void SetPendingIdleReward() { pendingIdleReward = true; }
    void ClearPendingIdleReward() { pendingIdleReward = false; }

private:
    void realtimeUpdate(float seconds);

    bool initialized = false;
    int64_t playtime = 0;
    float elapsedTime = 0;          // not yet a whole second
    bool pendingIdleReward = true;  // for the time before this start of the game
};

/// What differs for players of the first versions.
namespace FeatureToggles {
/// Awards and the wheel of fortune have new amounts.
bool HasNewerEconomy();

// Two variants of the game. Every player has exactly one of them.

/// The hull is upgraded separately; otherwise it grows with the other properties.
bool HasHull();
/// The fight goes on behind the upgrade menu.
bool DontPauseInUpgradeMenu();
}  // namespace FeatureToggles

}  // namespace velmora
