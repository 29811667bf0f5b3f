/*
 * Connects AccountLinking to GooglePlayPlugin, which returns an empty token and id while the
 * player is signed out.
 */
#pragma once

#include "online/account/AccountLinking.h"
#include "online/account/GooglePlayPlugin.h"

namespace velmora {

/// Finds the player's game through the store's game service.
class NimbraGooglePlayService : public Manager<NimbraGooglePlayService>, public AccountLinking {
public:
    NimbraGooglePlayService()
        : AccountLinking({"/v2/googleplay", "idToken", "connect", "ERR_GOOGLE_ID_VALIDATION_FAILED",
                          "ERR_GOOGLE_ID_NOT_CONNECTED", &NimbraGameDBService::RetriveMetaDataWithGoogle}) {}
    // Also turns off the automatic sign-in at the next start. No callback is needed, as
    // AccountLinking has SignInChanged for news of the sign-in.
    void SignOut() override { GooglePlayPlugin::Instance().SignOut({}); }
    std::string Token() const override { return GooglePlayPlugin::IdToken(); }
    std::string MemberId() const override { return GooglePlayPlugin::UserId(); }

private:
    engine::Event<>& SignInChanged() override { return GooglePlayPlugin::Instance().SignInStateChanged; }
};

}  // namespace velmora
