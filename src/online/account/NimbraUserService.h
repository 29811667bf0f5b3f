#pragma once

// The player's account at the backend, created at the first start without asking the player. Its name and
// password are in the player's database. A login with them returns a session id, which identifies the
// player in other requests.

#include <string>

#include "online/requests/RequestQueue.h"
#include "rules/Manager.h"

namespace velmora {

class NimbraUserService : public Manager<NimbraUserService> {
public:
    /// Logs in, when there are credentials and no session yet.
    void Initialize();
    void Register();

    bool HasCredentials() const;
    /// "N/A" without an account.
    std::string UserId() const;

    bool HasSessionId() const { return !sessionId.empty(); }
    const std::string& SessionId() const { return sessionId; }
    engine::Event<> SessionIdReceived;

    /// The backend doesn't know the session any more: logs in again.
    void InvalidateSession();
    void ClearSession();

    /// Logs in to any account, without changing the game's own account and session. Calls back with the HTTP
    /// status and the new session id, which is empty when the login failed.
    RequestQueue::Id CheckCredentials(const std::string& userId, const std::string& password,
                                      engine::Callback<int, std::string> callback);

private:
    struct RegisterResponse;
    struct LoginResponse;

    void LogIn();
    void OnRegistered(const Reply<RegisterResponse>& reply);
    void OnLoggedIn(const Reply<LoginResponse>& reply);
    /// After a failure of the backend: logs in or registers again, after a pause that grows each time.
    void TryAgain();
    void LogInOrRegister();

    std::string sessionId;
    RequestQueue::Id login = 0;
    RequestQueue::Id registration = 0;
    float nextPause = kFirstPause;
    bool willTryAgain = false;

    static constexpr float kFirstPause = 10;
};

}  // namespace velmora
