/*
 * Replaces this device's game with the one that the backend has for an account, then boots the
 * game again. The scene before leaves the request in InterSceneContext: the kind of sign-in, and
 * whether to wait for the upload first. Restore then runs as one routine over many frames. It
 * downloads the parts with a session or a network's token, or takes old savegame files if that
 * identity has no game in the database. Apart from the case of an outdated client, its paths end
 * in Finish, which reboots or first shows that nothing was restored.
 */
#include "online/savegame/SyncDownContext.h"

#include <algorithm>

#include "core/lifecycle/Lifecycle.h"
#include "core/scene/InterSceneContext.h"
#include "core/texts/GameUtil.h"
#include "core/texts/TextTable.h"
#include "engine/Digests.h"
#include "engine/Log.h"
#include "engine/Platform.h"
#include "engine/World.h"
#include "gamedb/SaveGameManager.h"
#include "gamedb/TransactionDBManager.h"
#include "gamedb/legacy/ObjectGraph.h"
#include "gamedb/legacy/SaveGameUtil.h"
#include "gamedb/model/Statistics.h"
#include "gamedb/model/UserData.h"
#include "online/ShortNames.h"
#include "online/account/NimbraFacebookService.h"
#include "online/account/NimbraGooglePlayService.h"
#include "online/messages/NimbraBroadcastService.h"
#include "online/messages/NimbraDevMsgService.h"
#include "online/savegame/NimbraGameDBService.h"
#include "rules/Deliveries.h"
#include "rules/PaidGoods.h"
#include "rules/legacy/Migrations.h"

namespace velmora {

REGISTER_COMPONENT(SyncDownContext);

using engine::EndOfFrame;
using engine::Routine;
using transaction::TransactionDBManager;
using util::InterSceneContext;
namespace SceneKeys = util::SceneKeys;

namespace {

constexpr double kLongestUploadStep = 600;  // long, since a restore by the support is tried only once
constexpr double kLongestDownload = 120;
constexpr double kSecondsBetweenAttempts = 5;

// Whatever isn't "facebook" gets the Google service, so callers have to rule out "session" first.
AccountLinking& Identity(const std::string& authType) {
    if (authType == "facebook") return NimbraFacebookService::Instance();
    return NimbraGooglePlayService::Instance();
}

/// Whether the backend has everything that was played here. If it refuses that, there is nothing to wait for:
/// the restore solves the conflict.
bool IsUploadSettled() {
    const NimbraGameDBService& upload = NimbraGameDBService::Instance();
    return upload.HasValidationError() ||
           (upload.HasReceivedLastServerTransaction() &&
            upload.LastServerTransaction() == TransactionDBManager::Instance().LatestLiveTransaction());
}

/// Whether this is the name of a savegame file. The backend's answer contains the names, and others mustn't
/// be written.
bool IsSavegame(const std::string& id) {
    return std::ranges::count(savegame::SaveGameManager::kDataManagers, id) > 0;
}

}  // namespace

void SyncDownContext::OnStart() { StartRoutine(Restore()); }

// The deadlines and pauses below are measured on this clock, which adds up frame times.
void SyncDownContext::OnUpdate() { now += engine::World::Current().FrameTime(); }

Routine SyncDownContext::Restore() {
    InterSceneContext& left = InterSceneContext::Instance();
    bool losesNothing = true;
    if (left.Take<bool>(SceneKeys::SyncDownWaitForSync)) {
        co_await WaitForUpload();
        losesNothing = IsUploadSettled();
        if (!losesNothing) engine::LogWarning("The upload makes no progress, so nothing is restored");
    }
    ShowProgress(0.8f);
    // Only after the wait above, which needs the upload to go on. Reboot undoes both this and the
    // stop of the syncing.
    Backend().SwitchExclusiveMode();
    NimbraGameDBService::Instance().StopSyncing();
    giveUpAt = now + kLongestDownload;
    // Only looks at the key, because ReadRequest takes it out. From here on the request counts as
    // unfulfilled until OnRestored.
    isMissing = left.Has(SceneKeys::SyncAuth);
    // ReadRequest stands first so that it also runs when the upload has failed. Otherwise the name
    // and password would stay behind in the context.
    if (!ReadRequest() || !losesNothing) co_return Finish();
    if (authType != "session" && !Identity(authType).IsGameDBUser()) co_return co_await TakeOldSavegames();
    while (now < giveUpAt) {
        if (authType == "session") co_await LogIn();
        if (isRefused) break;
        // Without a token, as after a failed login, this round only pauses and the next one logs
        // in again.
        if (!token.empty()) co_await Download();
        if (game.IsWhole(userId)) {
            // The loop ends even if the game can't be taken over, so a failure there doesn't start
            // another download.
            TakeGame();
            break;
        }
        co_await Pause(kSecondsBetweenAttempts);
    }
    Finish();
}

Routine SyncDownContext::WaitForUpload() {
    ShowProgress(0);
    NimbraGameDBService& upload = NimbraGameDBService::Instance();
    upload.SetFastSyncMode(true);
    uint64_t confirmed = 0;
    // The limit applies to each step of progress and not to the whole upload. If the backend
    // confirms something at second 500, the end moves from 600 to 1100; without a further
    // confirmation the wait stops there.
    for (double end = now + kLongestUploadStep; !IsUploadSettled() && now < end; co_await EndOfFrame{}) {
        if (upload.LastServerTransaction() <= confirmed) continue;
        confirmed = upload.LastServerTransaction();
        end = now + kLongestUploadStep;
    }
}

// Takes the request out of the context and fills in authType, token, userId and password. For the
// two networks the token is already at hand; in the other cases it stays empty until LogIn gets
// one. False when the kind is unknown or something needed is empty.
bool SyncDownContext::ReadRequest() {
    InterSceneContext& left = InterSceneContext::Instance();
    const auto kind = left.Take<std::string>(SceneKeys::SyncAuth);
    if (kind == "FACEBOOK" || kind == "GOOGLE") {
        authType = kind == "FACEBOOK" ? "facebook" : "google";
        token = Identity(authType).Token();
        userId = Identity(authType).ConnectedUserId();  // whose game the player has chosen
        return !token.empty();
    }
    // Taken for every other kind, so that nothing is left in the context, though SESSIONID then
    // replaces both with this device's own account.
    userId = left.Take<std::string>(SceneKeys::SyncDownUser);
    password = left.Take<std::string>(SceneKeys::SyncDownPassword);
    left.Clear(SceneKeys::SyncDownEnvironment);
    if (kind == "SESSIONID") {
        const auto& user = TransactionDBManager::Instance().User();
        userId = user.UserName, password = user.Password;
    }
    return (kind == "SESSIONID" || kind == "DEVMSG_CREDENTIALS") && !userId.empty() && !password.empty();
}

Routine SyncDownContext::LogIn() {
    engine::Answer<int, std::string> answer;
    const auto request = Account().CheckCredentials(userId, password, answer);
    while (!answer.HasCome() && now < giveUpAt) co_await EndOfFrame{};
    // The answer lives only as long as this routine, so the request mustn't outlast it.
    Backend().CancelRequest(request);
    const auto& [status, session] = answer.Get();
    // Only 401 is final. After any other failure Restore tries again until the time is up.
    isRefused = status == 401;
    token = session;
}

// Requests all parts at once and waits until each has answered, one is unusable, or the time is
// up. It reports nothing itself: Restore looks at the game, and at isRefused.
Routine SyncDownContext::Download() {
    NimbraGameDBService& service = NimbraGameDBService::Instance();
    const auto onPart = engine::Callback<int, const std::string&>::Of<&SyncDownContext::OnPart>(this);
    std::vector<RequestQueue::Id> requests;
    requests.reserve(std::size(ReceivedGame::kParts));
    // Each attempt starts from nothing, so parts of two attempts, perhaps of different versions,
    // are never mixed.
    game = {};
    answers = 0;
    isBroken = false;
    service.DBPartitionRetrieved += onPart;
    for (const char* part : ReceivedGame::kParts)
        requests.push_back(service.RetrieveDB(authType, token, part));
    while (!isBroken && answers < requests.size() && now < giveUpAt) co_await EndOfFrame{};
    service.DBPartitionRetrieved -= onPart;
    // The event doesn't say which request it belongs to. A late response to this attempt would
    // otherwise be counted in the next one.
    for (const RequestQueue::Id request : requests) Backend().CancelRequest(request);
}

void SyncDownContext::OnPart(int status, const std::string& text) {
    ++answers;
    // One bad part spoils the attempt, since the game could no longer become whole.
    if (!game.Add(status, text)) isBroken = true;
    // A session may have expired, and the next round gets a new one. A network's token is read
    // only once, so trying again with it would be of no use.
    if (status == 401 && authType != "session") isRefused = true;
}

void SyncDownContext::TakeGame() {
    if (game.TakeOver())
        OnRestored();
    else
        engine::LogError("The backend's game can't be restored");
}

Routine SyncDownContext::TakeOldSavegames() {
    engine::Answer<NimbraSavegameService::Files> answer;
    const auto request = Identity(authType).SyncFiles(answer);
    while (!answer.HasCome() && now < giveUpAt) co_await EndOfFrame{};
    Backend().CancelRequest(request);
    const NimbraSavegameService::Files savegames = std::get<0>(answer.Get());
    const auto installed = util::GameUtil::ParseVersion(engine::Platform::Current().version);
    const auto isNewer = [&](const SaveGameData& savegame) {
        return util::GameUtil::ParseVersion(savegame.gameVersion) > installed;
    };
    // Checked before any file is written. One file from a newer version is enough to stop, and
    // this device's game stays as it is.
    if (savegames && std::ranges::any_of(*savegames, isNewer)) {
        ScreenController* menu = ScreenController::MenuInstance();
        if (menu) menu->PushScreen(OutdatedClient);  // the game can't continue without an update
        co_return;
    }
    if (savegames && !StartFromSavegames(*savegames)) engine::LogError("The old savegames can't be restored");
    Finish();
}

/// Starts a new game from savegame files, which also contain the account. This device's game is only deleted
/// once all files can be read and are safe on the disk.
bool SyncDownContext::StartFromSavegames(std::vector<SaveGameData> savegames) {
    // Sorted by rising playtime, so that the assignment below keeps the last one: of two files for
    // the same part with 300 and 900, the one with 900 remains.
    std::ranges::stable_sort(savegames, {}, &SaveGameData::playtime);  // the later file for a part counts
    std::map<std::string, engine::Bytes> files;
    bool hasGame = false;
    for (const SaveGameData& savegame : savegames) {
        if (!IsSavegame(savegame.fileId)) continue;  // of a part that the game no longer has
        auto data = engine::FromBase64(savegame.data);
        const auto graph = data ? savegame::ReadObjectGraph(*data) : std::nullopt;
        // There are three outcomes. False rejects the whole set, true also shows that there is a
        // game, and none lets the file through without counting as one.
        const auto isUnderstood = graph ? savegame::CanMigrate(savegame.fileId, *graph) : false;
        if (isUnderstood == false) return false;
        hasGame |= isUnderstood.has_value();
        files[savegame.fileId] = std::move(*data);
    }
    const auto isStored = [](const auto& file) {
        return savegame::SaveGameUtil::StoreRawData(file.first, file.second);
    };
    // Files that were all let through without counting don't make a game, so this one isn't given
    // up for them.
    if (!hasGame) return false;
    // The empty statistics stand for a new game that knows no purchases, so those of this game are
    // looked at as unknown ones.
    if (!std::ranges::all_of(files, isStored) ||
        !savegame::KeepPaidGoods({}, !AccountLinking::IsAccountLinked())) {
        // Goes through all files, also those that weren't stored before the failure, so that no
        // partial set remains.
        for (const auto& file : files) savegame::SaveGameUtil::DeleteFile(file.first);
        return false;
    }
    if (!TransactionDBManager::Instance().ResetDBs()) return false;
    OnRestored();
    return true;
}

Routine SyncDownContext::Pause(double seconds) {
    const double end = now + seconds;
    while (now < end) co_await EndOfFrame{};
}

/// Clears what belongs to the replaced game: the session, the backend's answers, and rewards that wait to be
/// shown.
void SyncDownContext::OnRestored() {
    // Tells Finish to reboot without the message that nothing was restored.
    isMissing = false;
    Account().ClearSession();
    NimbraGameDBService::Instance().Reset();
    NimbraDevMsgService::Instance().Reset();
    NimbraBroadcastService::Instance().Reset();
    Deliveries::Instance().Take();
}

void SyncDownContext::Finish() {
    // If a disk error has interrupted the restore, the next start completes it, or says what is wrong.
    using enum TransactionDBManager::State;
    // TakeOver also returns false in this case, so TakeGame hasn't cleared anything yet. The old
    // game's session and answers mustn't remain when the replacement is completed.
    if (TransactionDBManager::Instance().CurrentState() == Initializing) OnRestored();
    // Also true when no request was left for this scene, and then there is nothing to report.
    if (!isMissing) return Reboot();
    // The reboot is left to the screen's callback, so that the player can see the message first.
    OpenScreen(NotRestored, engine::Callback<>::Of<&SyncDownContext::Reboot>(this), {.PausesGame = false});
}

void SyncDownContext::Reboot() {
    // Ends what Restore has set up: the password is dropped, and syncing and the public mode are
    // back before the game boots.
    password.clear();
    NimbraGameDBService::Instance().ClearValidationError();
    NimbraGameDBService::Instance().ResumeSyncing();
    Backend().SwitchPublicMode();
    Lifecycle::Instance().switchState(LifecycleState::Boot);
}

void SyncDownContext::ShowProgress(float progress) {
    if (LoadingBar) LoadingBar->SimProgress(TextOf("saving.syncing"), progress, 5);
}

}  // namespace velmora
