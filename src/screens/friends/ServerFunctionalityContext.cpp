/*
 * Answers what the backend has delivered and opens the two screens that depend on it. Opening
 * starts a prefetch, then goes straight to the screen if the data are there, or else through an
 * overlay whose callback opens the screen on success. A cancelled overlay opens nothing.
 */
#include "screens/friends/ServerFunctionalityContext.h"

#include "online/account/NimbraUserService.h"
#include "online/friends/FriendsManager.h"
#include "online/messages/MailboxManager.h"
#include "online/requests/NimbraService.h"

namespace velmora::ui {

REGISTER_COMPONENT(ServerFunctionalityContext);

/// The game sends a request at least once a minute, so two minutes without a response mean no connection.
bool ServerFunctionalityContext::IsConnected() const {
    // Both must hold: without a session a recent response doesn't count, and a response exactly
    // two minutes old is already too late.
    return NimbraUserService::Instance().HasSessionId() &&
           NimbraService::Instance().LastServerResponse() < engine::TimeSpan::FromMinutes(2);
}

bool ServerFunctionalityContext::FriendsLoaded() const { return FriendsManager::Instance().DataLoaded(); }
bool ServerFunctionalityContext::MailboxLoaded() const { return MailboxManager::Instance().DataLoaded(); }

void ServerFunctionalityContext::OpenFriendsScreen() {
    FriendsManager::Instance().PrefetchFriendsData();
    OpenWhenLoaded(FriendsLoaded(), FriendsScreen, FriendsLoadingOverlay);
}

void ServerFunctionalityContext::OpenMailboxScreen() {
    MailboxManager::Instance().PrefetchMailboxUserData();
    OpenWhenLoaded(MailboxLoaded(), MailboxScreen, MailboxLoadingOverlay);
}

void ServerFunctionalityContext::OpenWhenLoaded(bool isLoaded, const Screen& screen, const Overlay& overlay) {
    if (isLoaded) return OpenScreen(screen);
    const auto config = std::make_shared<PleaseWaitConfig>();
    // The reference outlives this call because both callers pass member fields; a temporary would
    // be gone when the overlay closes.
    config->ClosedCallback = engine::Callback<bool>::Do(this, [&screen](bool loaded) {
        if (loaded) OpenScreen(screen);
    });
    OpenScreen(overlay, config, &PleaseWaitConfig::ClosedCallback, {.IsOverlay = true});
}

}  // namespace velmora::ui
