/*
 * Connects AccountLinking to FBManager: the constructor supplies the backend's words for this
 * identity, and the overrides supply token, id, sign-out and event.
 */
#pragma once

#include "online/account/AccountLinking.h"
#include "online/account/FBManager.h"

namespace velmora {

/// Finds the player's game through the social network.
class NimbraFacebookService : public Manager<NimbraFacebookService>, public AccountLinking {
public:
    NimbraFacebookService()
        : AccountLinking({"/v2/facebook", "fbToken", "connect_v2", "ERR_FB_TOKEN_VALIDATION_FAILED",
                          "ERR_FB_TOKEN_NOT_CONNECTED", &NimbraGameDBService::RetriveMetaDataWithFacebook}) {}
    void SignOut() override { FBManager::Instance().LogOut(); }
    std::string Token() const override {
        const FBManager& network = FBManager::Instance();
        // AccessToken ignores the flag that LogOut sets, so IsLoggedIn is asked first. After a
        // logout the token is empty even if the library still has one.
        return network.IsLoggedIn() ? network.AccessToken() : "";
    }
    std::string MemberId() const override { return FBManager::Instance().FBUserId(); }

private:
    engine::Event<>& SignInChanged() override { return FBManager::Instance().SignInStatusChanged; }
};

}  // namespace velmora
