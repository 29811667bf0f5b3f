// Loads the game behind its loading screen, a piece a frame. Later steps use what earlier ones have loaded,
// so the order matters. All of it happens again in the same process after the player's game was restored from
// the backend.

#include "actions/InitGameTransactions.h"
#include "actions/SessionTransactions.h"
#include "actions/TrackingTransactions.h"
#include "app/ApplicationLifecycle.h"
#include "app/StartSteps.h"
#include "combat/abilities/AbilityManager.h"
#include "combat/visuals/LevelBackgroundConfigManager.h"
#include "core/assets/RemoteAssetManager.h"
#include "core/audio/AudioManager.h"
#include "core/config/GlobalConfig.h"
#include "core/scene/ScreenFader.h"
#include "core/tasks/GlobalTaskQueue.h"
#include "core/texts/TextTable.h"
#include "device/NotificationUtil.h"
#include "engine/Guid.h"
#include "engine/Log.h"
#include "engine/Platform.h"
#include "gamedb/TransactionDBManager.h"
#include "gamedb/model/Statistics.h"
#include "online/account/GooglePlaySettingsManager.h"
#include "online/account/NimbraFacebookService.h"
#include "online/account/NimbraGooglePlayService.h"
#include "online/account/NimbraUserService.h"
#include "online/ads/OrvexRewardedAdManager.h"
#include "online/ads/RewardedAdsManager.h"
#include "online/friends/FriendsManager.h"
#include "online/messages/MailboxManager.h"
#include "online/messages/NimbraBroadcastService.h"
#include "online/messages/NimbraDevMsgService.h"
#include "online/requests/NimbraService.h"
#include "online/requests/NimbraVersionService.h"
#include "online/savegame/NimbraGameDBService.h"
#include "online/savegame/NimbraSavegameService.h"
#include "online/tracking/NimbraTrackingService.h"
#include "online/tracking/Tracking.h"
#include "online/tracking/TrackingIds.h"
#include "rules/AchievementConfigManager.h"
#include "rules/BoostManager.h"
#include "rules/DailyRaffleManager.h"
#include "rules/EventConfigManager.h"
#include "rules/FlyingChestConfigManager.h"
#include "rules/GameContext.h"
#include "rules/ObjectivesManager.h"
#include "rules/OfflineEarnings.h"
#include "rules/PaidGoods.h"
#include "rules/PlayerShipConfigManager.h"
#include "rules/PremiumShopConfigManager.h"
#include "rules/PremiumShopManager.h"
#include "rules/PromotionManager.h"
#include "rules/SectorBalancing.h"
#include "rules/SettingsManager.h"
#include "rules/ShipManager.h"
#include "rules/ShipPartManager.h"
#include "rules/TechtreeManager.h"
#include "rules/TutorialManager.h"
#include "rules/legacy/Migrations.h"
#include "script/CommandGroupHelper.h"

namespace velmora {

using balancing::SectorBalancing;
using engine::Callback;
using engine::EndOfFrame;
using statemachine::CommandGroupHelper;
using transaction::AcceptDSGVOTransaction;
using transaction::SessionTransaction;
using transaction::TransactionDBManager;

namespace {

/// The part is one of 21 steps. The last one is the change of the scene.
void ShowProgress(int part) {
    // Part 7, for example, sets the bar to 7 / 21, a third. Part 20 is the highest one shown here,
    // at about 0.95.
    Lifecycle::UpdateProgressBar(TextOf("start.starting"), static_cast<float>(part) / 21.0f);
}

// Works for a class with a static Instance() and a routine InitCo. The caller goes on only when
// InitCo has finished, so the order of these calls in Boot is also the order in which the managers
// are loaded.
template <class Manager>
engine::Routine Load() {
    StartSteps::Begin<Manager>("InitCo");
    co_await Manager::Instance().InitCo();
}

// Unlike Load, this waits for nothing: work that Initialize leaves running may still go on when
// the next service starts.
template <class Service>
void StartService() {
    StartSteps::Begin<Service>("Initialize");
    Service::Instance().Initialize();
}

// The bar moves before the work, so it shows the part that is being loaded. The wait at the end
// lets a frame pass for each part, even if InitCo never pauses by itself.
template <class Manager>
engine::Routine LoadPart(int part) {
    ShowProgress(part);
    co_await Load<Manager>();
    co_await EndOfFrame{};
}

const transaction::db::Statistics& Statistics() { return TransactionDBManager::Instance().Statistics(); }

std::string NewTrackingId() {
    std::string guid = engine::NewGuid();
    std::erase(guid, '-');
    return "ID_" + guid;
}

}  // namespace

void ApplicationLifecycle::queueBootTransition() { GlobalTaskQueue::Instance().QueueRoutine(Boot()); }

// Gives control back at each co_await, so frames go on meanwhile. It first makes sure of the
// database and the player's records, then loads the managers, and starts most online services
// last. If the database or the records fail, it ends early with the FaultPanel shown, and
// LeaveBootScene isn't reached.
engine::Routine ApplicationLifecycle::Boot() {
    // The player will be paid for the time since the game was last played, on whichever device.
    GameContext::Instance().SetPendingIdleReward();
    TransactionDBManager& database = TransactionDBManager::Instance();
    if (!database.IsReady()) {  // a restore has replaced it, or was interrupted by a full disk
        co_await InitializeRestoredDatabase();
        // The routine returns nothing, so its success is read from the database. If it failed, it
        // has already shown the FaultPanel.
        if (!database.IsReady()) co_return;
    }
    co_await Load<EventConfigManager>();
    if (!BeginPlayersRecords()) {
        FaultPanel->SetActive(true);
        co_return;
    }
    Tracking::Instance().Start();
    co_await EndOfFrame{};

    Tracking::Instance().updateTrackingIds();
    RetentionTrackingManager::Instance().OnSessionStart();
    // Needs the records from BeginPlayersRecords, since their PlayerTrackingId becomes the ads'
    // user id. It clears adsInitialized, and the loop below lets frames pass until the flag is
    // set.
    StartRewardedAds();
    while (!adsInitialized) co_await EndOfFrame{};

    FBManager::Instance().RetrieveUserData();
    // Must follow BeginPlayersRecords: in a new game, the transaction that creates the game has to
    // come first.
    database.ApplyTransaction(SessionTransaction(SessionTransaction::Type::SessionStart));
    ShowProgress(0);
    StartSteps::Begin<NotificationUtil>("CancelAllNotifications");
    NotificationUtil::CancelAllNotifications();
    ShowProgress(2);
    co_await EndOfFrame{};

    co_await LoadPart<ShipPartManager>(3);
    co_await Load<AchievementConfigManager>();
    co_await Load<PremiumShopConfigManager>();
    co_await EndOfFrame{};
    co_await Load<TechtreeManager>();
    co_await EndOfFrame{};

    SettingsManager::ApplyToScreen();
    co_await LoadPart<AudioManager>(4);
    ShowProgress(5);
    ApplySoundSettings();
    co_await EndOfFrame{};
    co_await SignInToGameService();

    co_await LoadPart<LevelBackgroundConfigManager>(6);
    co_await LoadPart<SectorBalancing>(7);
    co_await LoadPart<BoostManager>(8);
    co_await LoadPart<DailyRaffleManager>(9);
    co_await LoadPart<FlyingChestConfigManager>(10);
    co_await LoadPart<ObjectivesManager>(11);
    co_await LoadPart<PremiumShopManager>(12);
    co_await LoadPart<PromotionManager>(13);
    co_await LoadPart<PlayerShipConfigManager>(14);
    AbilityManager::Instance().ResetAbilities();  // those of the game before a restore may be gone by now
    ShowProgress(15);
    co_await EndOfFrame{};
    co_await LoadPart<ShipManager>(16);
    co_await LoadPart<CommandGroupHelper>(17);

    ShowProgress(18);
    co_await initDataManagersTask();
    co_await EndOfFrame{};
    ShowProgress(19);
    NimbraFacebookService::Instance().Initialize();
    ShowProgress(20);
    co_await initTrackingTask();
    LeaveBootScene();
}

engine::Routine ApplicationLifecycle::InitializeRestoredDatabase() {
    TransactionDBManager& database = TransactionDBManager::Instance();
    co_await database.Initialize();
    if (!database.IsReady()) {
        FaultPanel->SetActive(true);
        co_return;
    }
    // The restored game may be older than the consent.
    if (database.LatestLiveTransaction() > 0 && DSGVOAccepted && !Statistics().meta.DSVGOAccepted)
        database.ApplyTransaction(AcceptDSGVOTransaction(true));
    // Once the consent is in the records, the queued one has nothing to add. In a database without
    // transactions, no consent is applied above, because a game must be created first;
    // BeginPlayersRecords does both.
    if (Statistics().meta.DSVGOAccepted) queuedDSGVOTransaction.reset();
}

// Makes sure that a game exists, that old savegames are migrated and that there is a tracking id.
// It returns false when ExpectOldSavegames, the new game's transaction or the migration fails, and
// Boot then stops.
bool ApplicationLifecycle::BeginPlayersRecords() {
    // These services live on when the game is restored in the same process, so what they noted
    // about the earlier game is cleared first.
    NimbraSavegameService::Instance().ClearConflict();
    NimbraFacebookService::Instance().ClearAccountConflict();
    NimbraGooglePlayService::Instance().ClearAccountConflict();
    NimbraGameDBService::Instance().ClearValidationError();

    TransactionDBManager& database = TransactionDBManager::Instance();
    if (database.LatestLiveTransaction() == 0) {
        transaction::InitGameTransaction_v4 newGame(1, "<none>", engine::Platform::Current().name,
                                                    "<unknown>", engine::TheClock().UtcNow());
        // The order counts: if ExpectOldSavegames fails, the new game isn't written, and the
        // number of the latest transaction stays 0.
        if (!savegame::ExpectOldSavegames() || !database.ApplyTransaction(newGame)) return false;
        if (queuedDSGVOTransaction)
            database.ApplyTransaction(*queuedDSGVOTransaction);
        else if (DSGVOAccepted)  // given for an earlier game in this process
            database.ApplyTransaction(AcceptDSGVOTransaction(true));
        // If it were kept, it would be applied again to the next new game in this process, for
        // which DSGVOAccepted already stands.
        queuedDSGVOTransaction.reset();
    }
    if (!savegame::MigrateOldSavegames()) return false;
    savegame::BookKeptGoods();
    // A missing id and an empty one are treated alike. An existing id is kept, so a restored game
    // goes on under its own.
    if (Statistics().meta.PlayerTrackingId.value_or("").empty())
        database.ApplyTransaction(transaction::TrackPlayerIdTransaction(NewTrackingId()));
    return true;
}

// ---- the phone's services ----

void ApplicationLifecycle::StartRewardedAds() {
    RewardedAdsManager& ads = RewardedAdsManager::Instance();
    ads.Reset();
    ads.SetUserId(Statistics().meta.PlayerTrackingId.value_or(""));
    ads.SetInterstitialCappingTime(GlobalConfig::Instance().InterstitialConfig.InterstitialCappingTimeSpan());
    // The count is read at each call and not copied now, so it includes ads that are watched
    // later.
    OrvexRewardedAdManager::Instance().SetGetWatchedAdsCountDelegate(
        [] { return Statistics().ads.GetWatchedAdsCount(); });
    OrvexRewardedAdManager::InitAdLib();  // ready when the call returns
    // Cleared before Initialize: if the callback came within that call and the flag were cleared
    // afterwards, Boot would wait for an answer that had already come.
    adsInitialized = false;
    StartSteps::Begin<RewardedAdsManager>("Initialize");
    ads.Initialize(Callback<>::Of<&ApplicationLifecycle::OnAdsInitialized>(this));
}

// Returns at once when the plugin isn't installed or automatic sign-in is off. Otherwise Boot
// stands still here, frame by frame, until googleInitialized is set.
engine::Routine ApplicationLifecycle::SignInToGameService() {
    if (!GooglePlayPlugin::IsInstalled()) co_return;
    NimbraGooglePlayService::Instance().Initialize();
    if (!GooglePlaySettingsManager::Instance().IsAutoSignIn()) co_return;
    engine::LogInfo("### Connecting to  google play");
    googleInitialized = false;
    const auto answered = Callback<>::Of<&ApplicationLifecycle::OnGameServiceAnswered>(this);
    TutorialManager& tutorial = TutorialManager::Instance();
    if (tutorial.ExistsTutorialKey("FIRST_GOOGLE_SIGN_IN")) {
        GooglePlayPlugin::Instance().SignInSilent(answered);
    } else {
        // Noted before the answer is known, so SignIn is used only once, whatever the player
        // answers. Later boots find the key and use SignInSilent.
        tutorial.SetTutorialKey("FIRST_GOOGLE_SIGN_IN", true);
        GooglePlayPlugin::Instance().SignIn(answered);
    }
    while (!googleInitialized) co_await EndOfFrame{};
}

void ApplicationLifecycle::ApplySoundSettings() {
    const SettingsManager& settings = SettingsManager::Instance();
    AudioManager& audio = AudioManager::Instance();
    audio.SetSFXVolume(settings.SFXVolume());
    audio.SetMusicVolume(settings.MusicVolume());
    audio.RememberMusicVolume();
    audio.PlayBackgroundMusic(settings.CurrentBackgroundMusicId());
}

// ---- the last steps ----

engine::Routine ApplicationLifecycle::initDataManagersTask() {
    // Initialize is a plain call that can't let a frame pass, so this wait gives the bar a chance
    // to show part 18 first.
    co_await EndOfFrame{};
    StartSteps::Begin<PromotionManager>("Initialize");
    PromotionManager::Instance().Initialize();
}

engine::Routine ApplicationLifecycle::initTrackingTask() {
    co_await EndOfFrame{};
    // Program::FindBackend fills NimbraURL; it is empty when there is no backend. The address is
    // handed over before the services below start, since they may need it at once.
    NimbraService::Instance().SetURL(NimbraService::NimbraURL);
    if (!NimbraService::NimbraURL.empty())
        RemoteAssetManager::Instance().assetURL = RemoteAssetManager::StorageAt(NimbraService::NimbraURL);
    GameContext& context = GameContext::Instance();
    // Comes before the AB group and the install version are read from the context below.
    context.Initialize();
    NimbraUserService::Instance().Initialize();
    if (!NimbraUserService::Instance().HasCredentials()) NimbraUserService::Instance().Register();
    StartSteps::Begin<TrackingManager>("SetInstallVersion");
    TrackingManager::Instance().SetABGroup(context.ABGroup());
    TrackingManager::Instance().SetInstallVersion(context.InstallVersion());
    NimbraTrackingService::Instance().Initialize();
    NimbraDevMsgService::Instance().Initialize();
    NimbraSavegameService::Instance().Initialize();
    NimbraBroadcastService::Instance().Initialize();
    NimbraGameDBService::Instance().Initialize();
    StartService<NimbraMQService>();
    NimbraMQService::Instance().ResetCachedData();
    StartService<FriendsManager>();
    StartService<MailboxManager>();
    // Stands last, so the session is reported only after the tracking has been given the AB group
    // and the install version.
    trackSessionStart();
}

void ApplicationLifecycle::LeaveBootScene() {
    state = LifecycleState::Boot;
    NimbraVersionService::Instance().CheckVersions();
    // With offline earnings unlocked, the state changes at once and without a fade. Otherwise the
    // level begins when the half second of fading is over, after this method has returned.
    if (OfflineEarnings::AreUnlocked()) return switchState(LifecycleState::IdleReward);
    ScreenFader::ToBlack(0.5f, Callback<>::Do(this, [this] { switchState(LifecycleState::Level); }));
}

}  // namespace velmora
