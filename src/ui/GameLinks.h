#pragma once

// Where the game sends its players outside of itself.

#include <string>

namespace velmora::GameLinks {

inline constexpr const char* kStorePage = "https://starward-drift.example/download";
inline constexpr const char* kSocialPage = "https://starward-drift.example/community";
inline constexpr const char* kSupportMail = "support@starward-drift.example";

/// Opens a letter to the support. The subject also tells who writes, if the player has an account.
void WriteToSupport(std::string subject);

}  // namespace velmora::GameLinks
