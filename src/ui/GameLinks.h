#pragma once

// Where the game sends its players outside of itself.

#include <string>

#include "core/texts/LanguageManager.h"

namespace velmora::GameLinks {

inline constexpr const char* kStorePage = "https://starward-drift.example/download";
inline constexpr const char* kSocialPage = "https://starward-drift.example/community";
/// The same in the community's own program, which on an iPhone has another form.
inline constexpr const char* kSocialAppPage = "starward-community://page/starward-drift";
inline constexpr const char* kSocialAppProfile = "starward-community://profile?id=starward-drift";
inline constexpr const char* kChat = "https://starward-drift.example/chat";
inline constexpr const char* kSupportMail = "support@starward-drift.example";
inline constexpr const char* kTermsOfService = "https://starward-drift.example/terms";

inline const char* PrivacyPolicy() {
    return LanguageManager::Language() == SupportedLanguages::DE
               ? "https://starward-drift.example/datenschutz"
               : "https://starward-drift.example/privacy";
}

/// Opens a letter to the support. The subject also tells who writes, if the player has an account.
void WriteToSupport(std::string subject);

}  // namespace velmora::GameLinks
