#include "online/savegame/SyncDownContext.h"

#include <algorithm>
#include <array>

#include "core/lifecycle/Lifecycle.h"
#include "core/scene/InterSceneContext.h"
#include "core/texts/GameUtil.h"
#include "core/texts/TextTable.h"
#include "engine/Digests.h"
#include "engine/Log.h"
#include "engine/Platform.h"
#include "gamedb/JsonRecords.h"
#include "gamedb/SaveGameManager.h"
#include "gamedb/TransactionDBManager.h"
#include "gamedb/legacy/SaveGameUtil.h"
#include "gamedb/model/MQMessages.h"
#include "gamedb/model/UserData.h"
#include "online/account/NimbraFacebookService.h"
#include "online/account/NimbraGooglePlayService.h"
#include "online/account/NimbraUserService.h"
#include "online/line/NimbraService.h"
#include "online/messages/NimbraDevMsgService.h"
#include "online/savegame/NimbraGameDBService.h"

namespace velmora {

REGISTER_COMPONENT(SyncDownContext);

using engine::EndOfFrame;
using engine::Json;
using engine::Routine;
using transaction::TransactionDBManager;
using util::InterSceneContext;
namespace SceneKeys = util::SceneKeys;

namespace {

constexpr std::array kParts = {"ship",     "inventory",  "tutorial", "statistics",
                               "messages", "mqMessages", "user"};
constexpr double kLongestWait = 120;  // for the upload, and then for the backend's game
constexpr double kSecondsBetweenAttempts = 5;

double Now() { return engine::TheClock().SinceStart(); }

AccountLinking& Identity(const std::string& authType) {
    if (authType == "facebook") return NimbraFacebookService::Instance();
    return NimbraGooglePlayService::Instance();
}

/// The answer names files, and not every name may become one.
bool IsSavegame(const std::string& id) {
    return std::ranges::count(savegame::SaveGameManager::kDataManagers, id) > 0;
}

std::string Take(const char* key) {
    const auto value = InterSceneContext::Instance().Get<std::string>(key);
    InterSceneContext::Instance().Clear(key);
    return value;
}

}  // namespace

void SyncDownContext::OnStart() { StartRoutine(Restore()); }

Routine SyncDownContext::Restore() {
    InterSceneContext& left = InterSceneContext::Instance();
    if (left.Has(SceneKeys::SyncDownWaitForSync)) {
        left.Clear(SceneKeys::SyncDownWaitForSync);
        co_await WaitForUpload();
    }
    ShowProgress(0.8f);
    NimbraService::Instance().SwitchExclusiveMode();
    NimbraGameDBService::Instance().StopSyncing();
    giveUpAt = Now() + kLongestWait;
    const bool isKnown = ReadRequest();
    if (isKnown && authType != "session" && !Identity(authType).IsGameDBUser()) {
        co_await TakeOldSavegames();
        if (!isOutdated) Reboot();
        co_return;
    }
    while (isKnown && Now() < giveUpAt) {
        if (authType == "session") co_await LogIn();
        if (token.empty()) break;
        co_await Download();
        if (parts.size() == kParts.size()) {
            if (!WriteDB()) engine::LogError("The backend's game can't be restored");
            break;
        }
        co_await Pause(kSecondsBetweenAttempts);
    }
    Reboot();
}

Routine SyncDownContext::WaitForUpload() {
    ShowProgress(0);
    NimbraGameDBService& upload = NimbraGameDBService::Instance();
    upload.SetFastSyncMode(true);
    const double end = Now() + kLongestWait;
    const auto isDone = [&] {
        return upload.HasReceivedLastServerTransaction() &&
               upload.LastServerTransaction() == TransactionDBManager::Instance().LatestLiveTransaction();
    };
    // Where the backend refuses the upload, the restore is what mends it.
    while (!isDone() && !upload.HasValidationError() && Now() < end) co_await EndOfFrame{};
}

bool SyncDownContext::ReadRequest() {
    const std::string kind = Take(SceneKeys::SyncAuth);
    if (kind == "FACEBOOK" || kind == "GOOGLE") {
        authType = kind == "FACEBOOK" ? "facebook" : "google";
        token = Identity(authType).Token();
        return !token.empty();
    }
    userId = Take(SceneKeys::SyncDownUser);
    password = Take(SceneKeys::SyncDownPassword);
    Take(SceneKeys::SyncDownEnvironment);
    if (kind == "SESSIONID") {
        const auto& user = TransactionDBManager::Instance().User();
        userId = user.UserName, password = user.Password;
    }
    return (kind == "SESSIONID" || kind == "DEVMSG_CREDENTIALS") && !userId.empty() && !password.empty();
}

Routine SyncDownContext::LogIn() {
    engine::Answer<std::string> answer;
    const auto request = NimbraUserService::Instance().CheckCredentials(userId, password, answer);
    while (!answer.HasCome() && Now() < giveUpAt) co_await EndOfFrame{};
    NimbraService::Instance().CancelRequest(request);
    token = std::get<0>(answer.Get());
}

Routine SyncDownContext::Download() {
    NimbraGameDBService& backend = NimbraGameDBService::Instance();
    const auto onPart = engine::Callback<int, const std::string&>::Of<&SyncDownContext::OnPart>(this);
    parts.clear(), requests.clear();
    answers = 0;
    backend.DBPartitionRetrieved += onPart;
    for (const char* part : kParts) requests.push_back(backend.RetrieveDB(authType, token, part));
    // Each answer must bring its part, or the whole is worth nothing.
    while (parts.size() == answers && answers < kParts.size() && Now() < giveUpAt) co_await EndOfFrame{};
    backend.DBPartitionRetrieved -= onPart;
    for (const RequestQueue::Id request : requests) NimbraService::Instance().CancelRequest(request);
}

Routine SyncDownContext::TakeOldSavegames() {
    engine::Answer<NimbraSavegameService::Files> answer;
    const auto request = Identity(authType).SyncFiles(answer);
    while (!answer.HasCome() && Now() < giveUpAt) co_await EndOfFrame{};
    NimbraService::Instance().CancelRequest(request);
    const NimbraSavegameService::Files savegames = std::get<0>(answer.Get());
    if (!savegames || savegames->empty()) co_return;
    const auto newest = util::GameUtil::ParseVersion(engine::Platform::Current().version);
    isOutdated = std::ranges::any_of(*savegames, [&](const SaveGameData& savegame) {
        return util::GameUtil::ParseVersion(savegame.gameVersion) > newest;
    });
    if (!isOutdated && !BeginWith(*savegames)) engine::LogError("The old savegames can't be restored");
    ScreenController* menu = ScreenController::MenuInstance();
    if (isOutdated && menu) menu->PushScreen(OutdatedClient);  // and here the player stays
}

/// They bring the account, too. The game on this device ends only when all of them are safe.
bool SyncDownContext::BeginWith(const std::vector<SaveGameData>& savegames) {
    for (const SaveGameData& savegame : savegames) {
        const auto data = engine::FromBase64(savegame.data);
        if (!data || !IsSavegame(savegame.fileId) ||
            !savegame::SaveGameUtil::StoreRawData(savegame.fileId, *data))
            return false;
    }
    if (!TransactionDBManager::Instance().ResetDBs()) return false;
    ForgetBackend();
    return true;
}

void SyncDownContext::OnPart(int status, const std::string& text) {
    ++answers;
    if (status == 401 && authType != "session") token.clear();  // no other answer will come
    auto json = status == 200 ? Json::Parse(text) : std::nullopt;
    const std::string name = json ? (*json)["partitionId"].Text() : "";
    engine::LogInfo("GOT Partition: " + std::to_string(status) + " " + name);
    if (std::ranges::find(kParts, name) != kParts.end()) parts[name] = std::move(*json);
}

Routine SyncDownContext::Pause(double seconds) {
    const double end = Now() + seconds;
    while (Now() < end) co_await EndOfFrame{};
}

bool SyncDownContext::WriteDB() {
    // Without an account the game would start a new one, and this player's would be lost.
    if (parts["user"]["userId"].Text().empty() || parts["user"]["password"].Text().empty()) return false;
    transaction::db::MQMessages messages;
    if (!messages.ReadPartition(parts["mqMessages"])) return false;
    uint64_t version = 0;
    for (const auto& [name, part] : parts) {
        uint64_t partVersion = 0;
        if (name != "user" && !transaction::ReadJson(part["v"], partVersion)) return false;
        version = std::max(version, partVersion);
    }
    if (version == 0) return false;  // nothing was ever uploaded: an empty game is no better than this one

    TransactionDBManager& database = TransactionDBManager::Instance();
    database.BeginServerRecovery();
    database.OverwriteInventoryData(parts["inventory"]);
    database.OverwriteShipData(parts["ship"]);
    database.OverwriteTutorialData(parts["tutorial"]);
    database.OverwriteStatisticsData(parts["statistics"]);
    database.OverwriteMessagesData(parts["messages"]);
    database.OverwriteMqMessagesdata(std::move(messages));
    database.OverwriteUserData(parts["user"]);
    database.OverwriteDBId(version);
    if (!database.EndServerRecovery()) return false;
    ForgetBackend();
    return true;
}

/// What it said was about the game before.
void SyncDownContext::ForgetBackend() {
    NimbraUserService::Instance().ClearSession();
    NimbraGameDBService::Instance().Reset();
    NimbraDevMsgService::Instance().Reset();
}

void SyncDownContext::Reboot() {
    password.clear();
    NimbraGameDBService::Instance().ClearValidationError();
    NimbraGameDBService::Instance().ResumeSyncing();
    NimbraService::Instance().SwitchPublicMode();
    Lifecycle::Instance().switchState(LifecycleState::Boot);
}

void SyncDownContext::ShowProgress(float progress) {
    if (LoadingBar) LoadingBar->SimProgress(TextOf("saving.syncing"), progress, 5);
}

}  // namespace velmora
