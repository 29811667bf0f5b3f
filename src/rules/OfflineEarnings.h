#pragma once

// While the game is closed the ship goes on fighting. This is what the player finds when they come back, or
// what a time warp brings at once. It is calculated once, so that exactly what the player sees is booked:
//
//     OfflineEarnings earnings;
//     Show(earnings.Credits());
//     if (const auto drops = earnings.Book(false)) Show(*drops);

#include <optional>
#include <vector>

#include "core/Reward.h"
#include "engine/Time.h"
#include "rules/OfflineSimulator.h"

namespace velmora {

class OfflineEarnings {
public:
    /// Whether the player has come far enough to earn anything while away.
    static bool AreUnlocked();

    /// Calculates the earnings since the last ones were taken, or those of a time warp's hours. Booking a
    /// time warp uses up one such item.
    explicit OfflineEarnings(ConsumableItemType timeWarp = ConsumableItemType::None);

    double Credits() const { return credits; }
    double DarkMatter() const { return darkMatter; }
    int TravelledSectors() const;
    const std::vector<int>& BossWins() const { return away.BossFights(); }  // by sector
    double SecondsAway() const { return secondsAway; }
    /// The paid time as a share of MostPaidSeconds, from 0 to 1.
    float PaidPart() const { return paidPart; }
    /// The most seconds that are paid, with the player's boosts.
    static double MostPaidSeconds();

    /// The factor for the credits after a watched advertisement.
    static constexpr double kAdFactor = 3;
    /// Books everything, together with what the beaten bosses drop, and returns the drops. None when nothing
    /// could be booked.
    std::optional<Rewards> Book(bool adWatched) const;

private:
    bool IsTimeWarp() const { return timeWarp != ConsumableItemType::None; }

    ConsumableItemType timeWarp;
    engine::DateTime workedOutAt;  // UTC
    double secondsAway = 0;
    double paidSeconds = 0;
    float paidPart = 0;
    OfflineSimulator away;
    double credits = 0;
    double darkMatter = 0;
};

}  // namespace velmora
