#pragma once

// One player's program, as short as it can be: it opens the saved game, looks whether everything is there,
// and then books one kill after the other. It ends when somebody ends it.

#include <cstdint>
#include <string>

namespace trial {

/// What it says, a line each: a word and a version.
inline constexpr const char* kStarted = "started";
inline constexpr const char* kBooked = "booked";
inline constexpr const char* kSaved = "saved";
inline constexpr const char* kDiskFull = "full";

/// Gives the program's exit code: 2 when the game refuses to start, 1 when something is wrong with it.
int Fly(const std::string& folder, uint64_t seed);

}  // namespace trial
