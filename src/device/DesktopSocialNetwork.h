#pragma once

// The social network of a desktop: the backend's community, which players enter with their pilot's pass.

#include "device/PilotPass.h"
#include "device/SocialNetwork.h"

namespace velmora {

class DesktopSocialNetwork : public engine::Living, public SocialNetwork {
public:
    void Initialize(engine::Callback<> done) override;
    bool IsInitialized() const override { return isInitialized; }

    /// Ignores the permissions: each pass has a public profile, and there is nothing else to permit.
    void LogIn(const std::vector<std::string>&, engine::Callback<bool> answer) override {
        pass.SignIn(answer);
    }
    void LogOut() override { pass.SignOut(); }
    bool IsLoggedIn() const override { return pass.IsSignedIn(); }
    std::optional<Token> CurrentToken() const override;

    std::string GraphEndpoint() const override { return PilotPass::Backend + "/graph"; }
    bool IsAppInstalled() const override { return false; }

private:
    PilotPass pass{"community"};
    bool isInitialized = false;
};

}  // namespace velmora
