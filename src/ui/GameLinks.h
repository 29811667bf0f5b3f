#pragma once

// The web pages and other addresses that the game opens for the player.

#include <string>

#include "core/texts/LanguageManager.h"

namespace velmora::GameLinks {

inline constexpr const char* kStorePage = "https://starward-drift.example/download";
inline constexpr const char* kSocialPage = "https://starward-drift.example/community";
/// The same page in the community's own app. On an iPhone, the app needs the profile's address.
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

/// Opens an e-mail to the support. If the player has an account, its user handle is added to the subject.
void WriteToSupport(std::string subject);

}  // namespace velmora::GameLinks
