#pragma once

// A game program as short as it can be: it opens the saved game, checks that nothing is missing, and then
// books one kill after the other until it is killed.

#include <cstdint>
#include <string>

namespace trial {

/// The words that it prints, one a line, each with the database's version.
inline constexpr const char* kStarted = "started";
inline constexpr const char* kBooked = "booked";
inline constexpr const char* kSaved = "saved";
inline constexpr const char* kDiskFull = "full";
/// The log lacks records that the backend hasn't confirmed yet, so the backend gets the whole game.
inline constexpr const char* kWhole = "whole";

/// Gives the program's exit code: 2 when the game refuses to start, 1 when something is wrong with it.
int PlayUntilKilled(const std::string& folder, uint64_t seed);

}  // namespace trial
