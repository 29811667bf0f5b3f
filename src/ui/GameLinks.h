#pragma once

// Where the game sends its players outside of itself.

namespace velmora::GameLinks {

inline constexpr const char* kStorePage = "https://starward-drift.example/download";
inline constexpr const char* kSocialPage = "https://starward-drift.example/community";
inline constexpr const char* kSupportMail = "support@starward-drift.example";

}  // namespace velmora::GameLinks
