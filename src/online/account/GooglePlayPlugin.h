#pragma once

// The store's game service, as the game sees it: sign-in, leaderboards and achievements. On a device without
// the service, the player is never signed in.

#include <map>
#include <string>

#include "device/GameService.h"
#include "rules/Manager.h"

namespace velmora {

class GooglePlayPlugin : public Manager<GooglePlayPlugin>, public GameServiceListener {
public:
    GooglePlayPlugin();

    static bool IsInstalled() { return GameService::Current && GameService::Current->IsInstalled(); }
    static bool CanBeInstalled() { return GameService::Current && GameService::Current->CanBeInstalled(); }

    // Each calls back once, whether it has succeeded or not.

    void SignIn(engine::Callback<> callback);
    void SignInSilent(engine::Callback<> callback);
    /// Afterwards, the game doesn't sign in by itself at its start any more.
    void SignOut(engine::Callback<> callback);

    static bool IsSignedIn() { return IsInstalled() && GameService::Current->IsSignedIn(); }
    static bool IsSigningIn() { return IsInstalled() && GameService::Current->IsSigningIn(); }
    engine::Event<> SignInStateChanged;

    static std::string IdToken() { return IsSignedIn() ? GameService::Current->IdToken() : ""; }
    static std::string UserId() { return IsSignedIn() ? GameService::Current->UserId() : ""; }
    static std::string DisplayName() { return IsSignedIn() ? GameService::Current->DisplayName() : ""; }

    // These do nothing while the player is signed out.

    static void SubmitLeaderboard(const std::string& leaderboard, int64_t score);
    static void ShowLeaderboards();
    static void UnlockAchievement(const std::string& achievement);
    static void ShowAchievements();

private:
    using Operation = void (GameService::*)(const std::string& callbackId);
    void Ask(Operation operation, engine::Callback<> callback);
    void OnSignInStatusChanged() override;
    void OnCallbackId(const std::string& id) override;

    std::map<std::string, engine::Callback<>> callbackLookup;
    int lastCallbackId = 0;
};

}  // namespace velmora
