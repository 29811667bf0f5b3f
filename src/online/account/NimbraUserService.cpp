/*
 * Gets the game an account and a session at the backend. Register requests an account, stores it
 * in the player's database and goes on to LogIn, whose answer fills sessionId and raises
 * SessionIdReceived. Apart from a refused login, failures lead to TryAgain, which waits and then
 * continues with the step that is still due.
 */
#include "online/account/NimbraUserService.h"

#include <algorithm>
#include <utility>

#include "engine/Log.h"
#include "gamedb/TransactionDBManager.h"
#include "gamedb/model/UserData.h"
#include "online/ShortNames.h"
#include "online/requests/BackendLog.h"

namespace velmora {

using transaction::TransactionDBManager;

struct NimbraUserService::RegisterResponse {
    std::string userId, password;
    void Fields(JsonFields& f) { f.Required("userId", userId), f.Required("password", password); }
};
struct NimbraUserService::LoginResponse {
    std::string userId, sessionId;
    void Fields(JsonFields& f) { f.Required("userId", userId), f.Required("sessionId", sessionId); }
};

namespace {

const transaction::db::UserData& User() { return TransactionDBManager::Instance().User(); }

// Shared by LogIn and CheckCredentials. Only LogIn adds isOwnAccount, so checking another account
// doesn't ask for its creation.
engine::WebForm LoginForm(const std::string& userId, const std::string& password) {
    return {{"action", "login_password"}, {"userId", userId}, {"password", password}};
}

}  // namespace

void NimbraUserService::Initialize() {
    if (HasSessionId()) return;
    if (!HasCredentials()) return engine::LogWarning("No Credentials found!");
    LogIn();
}

bool NimbraUserService::HasCredentials() const {
    return !User().UserName.empty() && !User().Password.empty();
}
std::string NimbraUserService::UserId() const { return User().UserName.empty() ? "N/A" : User().UserName; }

void NimbraUserService::Register() {
    if (Backend().IsPending(registration)) return;
    BackendLog::Log("NB_AUTH: Registering on Server");
    registration =
        Backend().Send("/v2/auth", {{"action", "register"}}, this, &NimbraUserService::OnRegistered);
}

void NimbraUserService::OnRegistered(const Reply<RegisterResponse>& reply) {
    if (HasCredentials()) return;  // meanwhile the player may have come back to an older account
    const auto& account = reply.answer;
    // The account counts only once the database has taken it. If not, LogInOrRegister finds no
    // credentials later and registers again.
    const bool isKept = account && !account->userId.empty() && !account->password.empty() &&
                        TransactionDBManager::Instance().SetUserData(account->userId, account->password);
    isKept ? LogIn() : TryAgain();
}

void NimbraUserService::LogIn() {
    if (Backend().IsPending(login)) return;
    BackendLog::Log("NB_AUTH: Loging in with UserId: " + User().UserName);
    engine::WebForm form = LoginForm(User().UserName, User().Password);
    form.emplace_back("isOwnAccount", "1");  // lets a private backend create the account again
    login = Backend().Send("/v2/auth", std::move(form), this, &NimbraUserService::OnLoggedIn);
}

void NimbraUserService::OnLoggedIn(const Reply<LoginResponse>& reply) {
    // No new attempt is scheduled, since the same credentials would be refused again.
    if (reply.status == 401)
        return engine::LogWarning(
            "The backend doesn't know this account: the progress is kept on this device only");
    // The account may have been replaced while the request ran; a session for a different user id
    // isn't accepted.
    if (!reply.answer || reply.answer->sessionId.empty() || reply.answer->userId != User().UserName)
        return TryAgain();
    nextPause = kFirstPause;
    BackendLog::Log("NB_AUTH: Received Session Id: ");
    sessionId = reply.answer->sessionId;
    SessionIdReceived();
}

void NimbraUserService::TryAgain() {
    constexpr float longest = 600;
    // If an attempt is already scheduled, a further failure neither adds one nor lengthens the
    // pause. The pauses are 10, 20, 40, 80, 160, 320 and then 600 seconds, until a login succeeds.
    if (std::exchange(willTryAgain, true)) return;
    Backend().ScheduleAction(nextPause, engine::Callback<>::Of<&NimbraUserService::LogInOrRegister>(this));
    nextPause = std::min(nextPause * 2, longest);
}

void NimbraUserService::LogInOrRegister() {
    // Cleared first, so that a failure of this attempt can schedule the next one.
    willTryAgain = false;
    HasCredentials() ? Initialize() : Register();
}

void NimbraUserService::InvalidateSession() {
    // When several requests are refused in a row, the first call clears the session and logs in;
    // the others return here.
    if (!HasSessionId()) return;
    sessionId.clear();
    Initialize();
}

void NimbraUserService::ClearSession() {
    sessionId.clear();
    // Otherwise the answer to a login under way could bring a session back. No new login starts
    // here.
    Backend().CancelRequest(login);
}

RequestQueue::Id NimbraUserService::CheckCredentials(const std::string& userId, const std::string& password,
                                                     engine::Callback<int, std::string> callback) {
    return Backend().Send<LoginResponse>(
        "/v2/auth", LoginForm(userId, password), this, [callback](const auto& reply) {
            callback(reply.status, reply.answer ? reply.answer->sessionId : std::string());
        });
}

}  // namespace velmora
