#include "screens/hud/LevelNotifications.h"

#include "actions/FreeRewardTransactions.h"
#include "core/config/GlobalConfig.h"
#include "core/lifecycle/Lifecycle.h"
#include "core/scene/InterSceneContext.h"
#include "online/NimbraDevMsgService.h"
#include "online/NimbraSavegameService.h"
#include "online/NimbraVersionService.h"
#include "online/RewardedAdsManager.h"
#include "rules/DailyRaffleManager.h"
#include "rules/GameProgressManager.h"
#include "rules/WalletManager.h"
#include "rules/WheelOfFortuneManager.h"
#include "ui/ShopOpener.h"

using engine::Callback;

namespace velmora::ui {

REGISTER_COMPONENT(LevelNotifications);

namespace {
constexpr int kWheelSector = 10;
constexpr const char* kWheelId = "DefaultWOF";
}  // namespace

void LevelNotifications::OnStart() {
    using Self = LevelNotifications;
    Notifications->NotificationClicked.Add<&Self::OnClicked>(this);
    Follow<&Self::OnNewerSavegame>(NimbraSavegameService::Instance().NewerCloudSaveGameStateDetected);
    Follow<&Self::OnDevMessages>(NimbraDevMsgService::Instance().DevMsgReceived);
    Follow<&Self::OnSectorChanged>(GameProgressManager::Instance().SectorChanged);
    Follow<&Self::OnNewVersion>(NimbraVersionService::Instance().NewVersionDetected);
}

void LevelNotifications::SetShown(NotificationType type, bool isShown) {
    isShown ? Notifications->AddNotification(type, true) : Notifications->RemoveNotification(type);
}

void LevelNotifications::OnClicked(NotificationType type) {
    switch (type) {
        case NotificationType::SyncNotification:
            return ShowSyncConflict();
        case NotificationType::AdminMessageNotification:
            return ShowDevMessages();
        case NotificationType::DailyRaffleNotification:
            return ShowDailyGift(type, DailyRaffleScreen);
        case NotificationType::RaffleWheel:
            return ShowDailyGift(type, RaffleWheelScreen);
        case NotificationType::FreeCrystalNotification:
            return ShowFreeCrystals();
        case NotificationType::NewVersionDetected:
            return ShowNewVersion();
        default:
            return;
    }
}

// ---- the same game on another device ----

void LevelNotifications::OnNewerSavegame() {
    SetShown(NotificationType::SyncNotification, NimbraSavegameService::Instance().HasNewerCloudSaveState());
}

void LevelNotifications::ShowSyncConflict() {
    const NimbraSavegameService& service = NimbraSavegameService::Instance();
    if (!service.HasNewerCloudSaveState()) return OnNewerSavegame();
    const auto config = std::make_shared<NewSavegameConfig>();
    config->CloudDimension = service.GetServerStateMeta("Dimension").value_or("N/A");
    config->CloudHighestSector = service.GetServerStateMeta("HighestSector").value_or("N/A");
    config->EndedCallback = Callback<>::Do(this, [this] {
        SetShown(NotificationType::SyncNotification, false);
        TimeManager::Instance().SetTimeFactor(1);
        util::InterSceneContext::Instance().Set(util::SceneKeys::SyncAuth, "SESSIONID");
        Lifecycle::Instance().switchState(LifecycleState::SyncDown);
    });
    Open(NewSavegameScreen, config, &NewSavegameConfig::EndedCallback);
}

// ---- news ----

void LevelNotifications::OnDevMessages() {
    SetShown(NotificationType::AdminMessageNotification,
             NimbraDevMsgService::Instance().HasPendingDevMessages());
}

/// One after the other.
void LevelNotifications::ShowDevMessages() {
    const auto message = NimbraDevMsgService::Instance().GetNextDevMessage();
    if (!message) return OnDevMessages();
    const auto config = std::make_shared<DevMessageConfig>();
    config->Text = message->message;
    config->EndedCallback = Callback<>::Do(this, [this, message = *message] {
        NimbraDevMsgService::Instance().ProcessDevMsgActions(message);
        if (NimbraDevMsgService::Instance().HasPendingDevMessages()) return ShowDevMessages();
        OnDevMessages();
        Resume();
    });
    Open(DevMessageScreen, config, &DevMessageConfig::EndedCallback);
}

void LevelNotifications::OnNewVersion() {
    SetShown(NotificationType::NewVersionDetected, NimbraVersionService::Instance().NewVersionAvailable());
}

void LevelNotifications::ShowNewVersion() {
    const auto config = std::make_shared<OutdatedClientConfig>();
    config->Version = NimbraVersionService::Instance().NewestVersion();
    config->URL = NimbraVersionService::Instance().UpdateLink();
    config->ClosedCallback = Callback<>::Do([] { Resume(); });
    Open(NewVersionDetected, config, &OutdatedClientConfig::ClosedCallback);
}

// ---- gifts ----

void LevelNotifications::OnSectorChanged() {
    CheckDailyGifts();
    CheckFreeCrystals();
}

/// The wheel waits until today's gift was taken from the calendar.
void LevelNotifications::CheckDailyGifts() {
    const int sector = GameProgressManager::Instance().HighestSector();
    if (sector < GlobalConfig::Instance().DailyRaffle.UnlockSector) return;
    const bool hasReward =
        DailyRaffleScreen.IsAssigned() && DailyRaffleManager::Instance().IsRewardAvailable();
    SetShown(NotificationType::DailyRaffleNotification, hasReward);
    SetShown(NotificationType::RaffleWheel,
             !hasReward && sector >= kWheelSector && RaffleWheelScreen.IsAssigned() &&
                 WheelOfFortuneManager::Instance().IsFreeSpinavailable(kWheelId));
}

void LevelNotifications::ShowDailyGift(NotificationType type,
                                       const ScreenReference<SimpleScreenConfig>& screen) {
    SetShown(type, false);
    const auto config = std::make_shared<SimpleScreenConfig>();
    config->ClosedCallback = Callback<>::Do(this, [this] {
        Resume();
        CheckDailyGifts();
    });
    Open(screen, config, &SimpleScreenConfig::ClosedCallback);
}

/// An icon that is there stays while the next advertisement loads.
void LevelNotifications::CheckFreeCrystals() {
    if (WalletManager::Instance().GetFreeGiftAvailableCount() == 0)
        return SetShown(NotificationType::FreeCrystalNotification, false);
    if (FreeCrytsalsMultiAd.IsAssigned() && RewardedAdsManager::Instance().IsRewardedAdAvailable() &&
        GameProgressManager::Instance().HighestSector() >=
            GlobalConfig::Instance().AdPackageConfig.CrystalUnlockSector)
        SetShown(NotificationType::FreeCrystalNotification, true);
}

void LevelNotifications::ShowFreeCrystals() {
    SetShown(NotificationType::FreeCrystalNotification, false);
    const auto config = std::make_shared<FreeCrystalConfig>();
    config->ClosedCallback = Callback<bool>::Of<&LevelNotifications::OnFreeCrystalsClosed>(this);
    Open(FreeCrytsalsMultiAd, config, &FreeCrystalConfig::ClosedCallback);
}

void LevelNotifications::OnFreeCrystalsClosed(bool watched) {
    constexpr double crystals = FreeCrystalConfig::kCrystals;
    const bool isBooked = watched && transaction::TransactionDBManager::Instance().ApplyTransaction(
                                         transaction::FreeCrystalsAdViewedTransaction(
                                             engine::TheClock().UtcNow(), crystals, false));
    if (WalletManager::Instance().GetFreeGiftAvailableCount() > 0)
        Notifications->AddNotification(NotificationType::FreeCrystalNotification, false);
    if (!isBooked) return Resume();
    const auto rewards = std::make_shared<PremiumRewardConfig>();
    rewards->SetCrystals(crystals, [] { WalletManager::Instance().NotifyCrystalsIncreased(crystals); });
    ShopOpener::ShowRewards(rewards, Callback<>::Do([] { Resume(); }));
}

}  // namespace velmora::ui
