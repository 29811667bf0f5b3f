/*
 * Passes calls on to the device's GameService. Sign-in and sign-out go through Ask, which gives
 * each a number, and the service returns it to OnCallbackId to find the waiting callback. Changes
 * of the sign-in state arrive separately, are stored for the next start and then raised as
 * SignInStateChanged.
 */
#include "online/account/GooglePlayPlugin.h"

#include "engine/Log.h"
#include "online/account/GooglePlayConfig.h"
#include "online/account/GooglePlaySettingsManager.h"

namespace velmora {

GooglePlayPlugin::GooglePlayPlugin() {
    if (!GameService::Current) return;
    GameService::Current->SetListener(static_cast<GameServiceListener*>(this));
    GameService::Current->SetWebClientId(GooglePlayConfig::Get()->WebClientId);
}

// ---- signing in and out ----

void GooglePlayPlugin::SignIn(engine::Callback<> callback) { Ask(&GameService::SignIn, std::move(callback)); }
void GooglePlayPlugin::SignInSilent(engine::Callback<> callback) {
    Ask(&GameService::SignInSilent, std::move(callback));
}
void GooglePlayPlugin::SignOut(engine::Callback<> callback) {
    // Stored first, so that the choice holds even if the service is missing or doesn't answer.
    GooglePlaySettingsManager::Instance().SetSignedIn(false);
    Ask(&GameService::SignOut, std::move(callback));
}

void GooglePlayPlugin::Ask(Operation operation, engine::Callback<> callback) {
    if (!IsInstalled()) return callback();
    const std::string id = std::to_string(++lastCallbackId);
    // Stored before the operation starts, so that an answer from within the call finds it.
    callbackLookup[id] = std::move(callback);
    (*GameService::Current.*operation)(id);
}

void GooglePlayPlugin::OnCallbackId(const std::string& id) {
    // The entry is removed before its callback runs: an unknown or repeated id does nothing, and
    // the callback may start another operation.
    const auto asked = callbackLookup.extract(id);
    if (asked) asked.mapped()();
}

void GooglePlayPlugin::OnSignInStatusChanged() {
    engine::LogInfo(IsSignedIn() ? "Sign in status changed: True" : "Sign in status changed: False");
    GooglePlaySettingsManager::Instance().SetSignedIn(IsSignedIn());
    SignInStateChanged();
}

// ---- leaderboards and achievements ----

void GooglePlayPlugin::SubmitLeaderboard(const std::string& leaderboard, int64_t score) {
    if (IsSignedIn()) GameService::Current->SubmitLeaderboard(leaderboard, score);
}
void GooglePlayPlugin::ShowLeaderboards() {
    if (IsSignedIn()) GameService::Current->ShowLeaderboards();
}
void GooglePlayPlugin::UnlockAchievement(const std::string& achievement) {
    if (IsSignedIn()) GameService::Current->UnlockAchievement(achievement);
}
void GooglePlayPlugin::ShowAchievements() {
    if (IsSignedIn()) GameService::Current->ShowAchievements();
}

}  // namespace velmora
