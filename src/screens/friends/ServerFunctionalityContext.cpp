#include "screens/friends/ServerFunctionalityContext.h"

#include "online/account/NimbraUserService.h"
#include "online/friends/FriendsManager.h"
#include "online/messages/MailboxManager.h"
#include "online/requests/NimbraService.h"

namespace velmora::ui {

REGISTER_COMPONENT(ServerFunctionalityContext);

/// The game sends a request at least once a minute, so two minutes without a response mean no connection.
bool ServerFunctionalityContext::IsConnected() const {
    return NimbraUserService::Instance().HasSessionId() &&
           NimbraService::Instance().LastServerResponse() < engine::TimeSpan::FromMinutes(2);
}

bool ServerFunctionalityContext::FriendsLoaded() const { return FriendsManager::Instance().DataLoaded(); }
bool ServerFunctionalityContext::MailboxLoaded() const { return MailboxManager::Instance().DataLoaded(); }

void ServerFunctionalityContext::OpenFriendsScreen(engine::Callback<> closed) {
    FriendsManager::Instance().PrefetchFriendsData();
    OpenWhenLoaded(FriendsLoaded(), FriendsScreen, FriendsLoadingOverlay, closed);
}

void ServerFunctionalityContext::OpenMailboxScreen(engine::Callback<> closed) {
    MailboxManager::Instance().PrefetchMailboxUserData();
    OpenWhenLoaded(MailboxLoaded(), MailboxScreen, MailboxLoadingOverlay, closed);
}

void ServerFunctionalityContext::OpenWhenLoaded(bool isLoaded, const Screen& screen, const Overlay& overlay,
                                                const engine::Callback<>& closed) {
    if (isLoaded) return OpenScreen(screen, closed);
    const auto config = std::make_shared<PleaseWaitConfig>();
    config->ClosedCallback = engine::Callback<bool>::Do(
        this, [&screen, closed](bool loaded) { loaded ? OpenScreen(screen, closed) : closed(); });
    OpenScreen(overlay, config, &PleaseWaitConfig::ClosedCallback, {.IsOverlay = true});
}

}  // namespace velmora::ui
