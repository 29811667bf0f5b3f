#pragma once

// The player's account at the backend, made at the first start without asking anything. Its name and password
// lie in the player's database. A login with them gives a session, which all other questions carry.

#include <string>

#include "online/line/RequestQueue.h"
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

    /// Tries another account, and leaves everything as it is. Calls back with the answer's status and a
    /// session of that account, empty when there is none.
    RequestQueue::Id CheckCredentials(const std::string& userId, const std::string& password,
                                      engine::Callback<int, std::string> callback);

private:
    struct RegisterResponse;
    struct LoginResponse;

    void LogIn();
    void OnRegistered(const Reply<RegisterResponse>& reply);
    void OnLoggedIn(const Reply<LoginResponse>& reply);
    /// When the backend has troubles of its own: once more, after a pause that grows.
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
