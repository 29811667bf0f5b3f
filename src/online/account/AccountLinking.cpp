/*
 * Finds out which account a signed-in identity belongs to, and links it to this device's account
 * if it has none. A change of sign-in asks the backend; the answer leads to a link, to a match, or
 * to a conflict, for which the other account's game is looked up before listeners are told. After
 * a link the question is asked again, so that the result is handled in one place. The member words
 * supplies path, field names and error texts, so the same steps serve different services.
 */
#include "online/account/AccountLinking.h"

#include <utility>

#include "engine/Log.h"
#include "engine/Platform.h"
#include "engine/SafeFiles.h"
#include "online/ShortNames.h"

namespace velmora {

using engine::Callback;

namespace {

constexpr float kSecondsAfterLostSession = 10;
constexpr float kSecondsAfterTrouble = 60;             // after a backend error
constexpr const char* kTiedFile = "tied-account.txt";  // an account and the id that is linked to it

// Empty when there is no note, which then matches no account.
std::string SavedLink() {
    const auto bytes = engine::ReadFile(engine::TheFiles(), kTiedFile);
    return bytes ? std::string(engine::AsText(*bytes)) : "";
}

}  // namespace

struct AccountLinking::AccountInfo {
    struct KeyValue {
        std::string key, val;
        void Fields(JsonFields& f) { f.Required("key", key), f("val", val); }
    };
    std::string userId;
    std::vector<KeyValue> meta;
    void Fields(JsonFields& f) { f.Required("userId", userId), f("meta", meta); }
};

void AccountLinking::Initialize() {
    // The handlers are added once, but a repeated call still asks the backend anew.
    if (!std::exchange(initialized, true)) {
        SignInChanged().Add<&AccountLinking::OnSignInChanged>(this);
        Linked.Add<&AccountLinking::OnLinked>(this);
    }
    OnSignInChanged();
}

std::optional<std::string> AccountLinking::GetConnctedUserMeta(const std::string& key) const {
    const auto found = connectUserMeta.find(key);
    return found == connectUserMeta.end() ? std::nullopt : std::optional(found->second);
}

// The space ends the id: without it, account 12 would match a note that begins with 123.
bool AccountLinking::IsAccountLinked() { return SavedLink().starts_with(Account().UserId() + " "); }

/// Stores that the identity is linked to this device's account. Removes that note if another device has
/// linked the identity to its own account since.
void AccountLinking::UpdateSavedLink() const {
    const std::string own = Account().UserId() + " " + MemberId();
    const bool leadsHere = connectedUserId == Account().UserId();
    if (leadsHere && !IsAccountLinked())
        engine::ReplaceFile(engine::TheFiles(), kTiedFile, engine::BytesOf(own));
    // Erased only if the note names exactly this account and identity, so a note about another
    // identity stays.
    if (!leadsHere && SavedLink() == own) engine::EraseFile(engine::TheFiles(), kTiedFile);
}

void AccountLinking::SetConflict(bool isThere) {
    // Listeners hear of each conflict found, even a repeated one, and of its end, but not when
    // there was none before and is none now.
    if (std::exchange(hasAccountConflict, isThere) || isThere) AccountConflict();
}

// ---- which account the identity belongs to ----

void AccountLinking::OnSignInChanged() {
    Backend().CancelRequest(request);  // it may be for another identity, and so may a waiting link
    Account().SessionIdReceived.Remove<&AccountLinking::ConnectAccount>(this);
    // Nobody is signed in, so a conflict shown for the previous identity ends here.
    if (Token().empty()) return SetConflict(false);
    request = Backend().Send(words.path, {{"action", "info"}, {words.tokenField, Token()}}, this,
                             &AccountLinking::OnAccount);
}

void AccountLinking::OnAccount(const Reply<AccountInfo>& reply) {
    engine::LogInfo("info response " + std::to_string(reply.status));
    if (reply.status == 400 && reply.text == words.wrongToken)
        return engine::LogWarning("Couldn't validate Token on Remote Server.", words.path);
    // The order of these cases matters: a rejected token ends the attempt without a retry, an
    // unlinked identity is linked, and whatever else lacks a user id is asked again after 60
    // seconds.
    if (reply.status == 400 && reply.text == words.notLinked) return ConnectAccount();
    if (!reply.answer || reply.answer->userId.empty())
        return Backend().ScheduleAction(kSecondsAfterTrouble,
                                        Callback<>::Of<&AccountLinking::OnSignInChanged>(this));
    connectedUserId = reply.answer->userId;
    engine::LogInfo("UserId: " + connectedUserId);
    // What is known of the other game may stem from an earlier answer, so it is cleared before the
    // new pairs go in.
    isGameDBUser = false;
    connectUserMeta.clear();
    for (const auto& pair : reply.answer->meta) connectUserMeta[pair.key] = pair.val;
    UpdateSavedLink();
    if (Account().UserId() == connectedUserId) return SetConflict(false);
    engine::LogInfo("Conflict detected");
    // The conflict is announced only in OnGameInfo, so that listeners find the other game's sector
    // and dimension already filled in.
    request = (NimbraGameDBService::Instance().*words.askForGame)(
        Token(), GameInfoCallback::Of<&AccountLinking::OnGameInfo>(this));
}

void AccountLinking::OnGameInfo(const std::optional<InfoResponse>& info) {
    // OnLinked asks again only while there is a conflict, which the last line of this method sets.
    // If the conflict has ended in the meantime, the retry does nothing.
    if (!info)  // ask again, or the other game would look empty until the next start
        Backend().ScheduleAction(kSecondsAfterTrouble, Callback<>::Of<&AccountLinking::OnLinked>(this));
    // A dbId of 0 or another user's entry doesn't count as a game. The conflict is still raised,
    // but with isGameDBUser left false.
    if (info && info->dbId != 0 && info->userId == connectedUserId) {
        isGameDBUser = true;
        connectUserMeta["HighestSector"] = std::to_string(info->highestSector);
        connectUserMeta["Dimension"] = std::to_string(info->dimension);
    }
    SetConflict(true);
}

// The callback gets nullopt when no answer could be read, which differs from an answer with an
// empty list of files.
RequestQueue::Id AccountLinking::SyncFiles(Callback<NimbraSavegameService::Files> callback) {
    return Backend().Send<SyncResponse>(
        words.path, {{"action", "sync"}, {words.tokenField, Token()}}, this, [callback](const auto& reply) {
            const size_t count = reply.answer ? reply.answer->files.size() : 0;
            engine::LogInfo("sync response " + std::to_string(reply.status) + " " + std::to_string(count) +
                            " files");
            callback(reply.answer ? NimbraSavegameService::Files(reply.answer->files) : std::nullopt);
        });
}

// ---- linking the identity to this account ----

void AccountLinking::ConnectAccount() {
    // Removed first, so that waiting for a session never registers this handler twice.
    Account().SessionIdReceived.Remove<&AccountLinking::ConnectAccount>(this);
    if (Token().empty()) return;
    // Linking needs the session of this device's account; without one, the method runs again when
    // it arrives.
    if (!Account().HasSessionId())
        return Account().SessionIdReceived.Add<&AccountLinking::ConnectAccount>(this);
    Backend().CancelRequest(request);
    request = Backend().QueueRequest(
        words.path,
        {{"action", words.linkAction}, {words.tokenField, Token()}, {"sessionId", Account().SessionId()}},
        RequestQueue::AnswerCallback::Of<&AccountLinking::OnConnected>(this));
}

void AccountLinking::OnConnected(int status, const std::string& text) {
    engine::LogInfo("connect response " + std::to_string(status));
    const auto lookAgain = Callback<>::Of<&AccountLinking::OnSignInChanged>(this);
    if (status == 200) {
        Linked();
        // Asks for the account again, which fills connectedUserId and saves the link.
        return lookAgain();
    }
    if (status == 400 && text == words.wrongToken)
        return engine::LogWarning("Couldn't validate Token on Remote Server.", words.path);
    if (status == 401) Account().InvalidateSession();
    // A lost session is invalidated and tried again after 10 seconds, other trouble after 60. Both
    // start over with the question whose identity it is, as that may have changed by then.
    Backend().ScheduleAction(status == 401 ? kSecondsAfterLostSession : kSecondsAfterTrouble, lookAgain);
}

/// Linking one identity may also solve the other one's conflict, if the player has signed in to both services
/// as the same person.
void AccountLinking::OnLinked() {
    if (hasAccountConflict) OnSignInChanged();
}

}  // namespace velmora
