#pragma once

// The game service of a phone's store: it knows the player on all devices, and keeps leaderboards and
// achievements.

#include <cstdint>
#include <string>

#include "engine/Callback.h"

namespace velmora {

class GameServiceListener {
public:
    virtual ~GameServiceListener() = default;
    /// The player was signed in or out, or an attempt has ended.
    virtual void OnSignInStatusChanged() = 0;
    /// The call that was given this callback id has ended, successfully or not. An id may come twice.
    virtual void OnCallbackId(const std::string& id) = 0;
};

class GameService {
public:
    virtual ~GameService() = default;
    /// None on a device that can't have it.
    static inline engine::Ref<GameService> Current;

    virtual void SetListener(engine::Ref<GameServiceListener> listener) = 0;
    virtual bool IsInstalled() const = 0;
    virtual bool CanBeInstalled() const = 0;
    /// The client for which id tokens are issued.
    virtual void SetWebClientId(const std::string& id) = 0;

    virtual void SignIn(const std::string& callbackId) = 0;
    /// Signs in only with the account that the device remembers, without asking the player.
    virtual void SignInSilent(const std::string& callbackId) = 0;
    virtual void SignOut(const std::string& callbackId) = 0;
    virtual bool IsSignedIn() const = 0;
    virtual bool IsSigningIn() const = 0;

    virtual std::string IdToken() const = 0;
    virtual std::string UserId() const = 0;
    virtual std::string DisplayName() const = 0;

    virtual void SubmitLeaderboard(const std::string& leaderboard, int64_t score) = 0;
    virtual void UnlockAchievement(const std::string& achievement) = 0;
    virtual void ShowLeaderboards() = 0;
    virtual void ShowAchievements() = 0;
};

}  // namespace velmora
