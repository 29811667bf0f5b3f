#pragma once

// Facts about this installation and this run of the game that many ask for.

#include <cstdint>
#include <string>

#include "engine/Time.h"
#include "rules/Manager.h"

namespace velmora {

class GameContext : public Manager<GameContext> {
public:
    /// From the first call on, time played is counted.
    void Initialize();
    /// Whole seconds since this start of the game, as a clock on the wall has them.
    int64_t Playtime() const { return playtime; }

    /// The player's group in a test of variants.
    const std::string& ABGroup() const;
    /// The version that was installed first.
    const std::string& InstallVersion() const;
    /// "Player-" and the account's handle for those who didn't choose one.
    std::string PlayerName() const;
    /// The short form of the account's id that players can tell each other: "3F2A-90BC".
    static std::string UserHandle();
    static std::string HandleOf(const std::string& userId);
    /// What others see of a player who wrote that name, or none.
    static std::string NameOf(const std::string& written, const std::string& userId);

    // The question for a rating

    int RatingPopupShownCount() const;
    bool RatingPopupAnswered() const;
    engine::DateTime RatingPopupViewTime() const;  // UTC, the last time it was shown

    /// From when on the time away isn't paid yet. That began with the installation, if nobody knows better.
    engine::DateTime IdleSuspendtime() const;
    /// Earnings of the time away wait to be taken.
    bool PendingIdleReward() const { return pendingIdleReward; }
    void SetPendingIdleReward() { pendingIdleReward = true; }
    void ClearPendingIdleReward() { pendingIdleReward = false; }

private:
    void realtimeUpdate(float seconds);

    bool initialized = false;
    int64_t playtime = 0;
    float elapsedTime = 0;          // not yet a whole second
    bool pendingIdleReward = true;  // the time before this start of the game
};

/// What differs for players of the first versions.
namespace FeatureToggles {
/// Awards and the wheel of fortune have new amounts.
bool HasNewerEconomy();

// Two ways of playing. Everybody has exactly one of these.

/// The hull is upgraded for itself; otherwise it grows with the other properties.
bool HasHull();
/// The fight goes on behind the upgrade menu.
bool DontPauseInUpgradeMenu();
}  // namespace FeatureToggles

}  // namespace velmora
