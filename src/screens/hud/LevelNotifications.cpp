/*
 * Ties game and online services to the notification icons. OnStart gives each kind of icon an
 * opener and runs its check at once, then again on each event that can change the answer. The
 * checks read the present state of the services instead of keeping a copy. A tap runs the opener,
 * which fills a config and opens a screen. The config's callback acts on the answer, and where
 * needed runs the check again, so that an icon stays or returns while its cause lasts.
 */
#include "screens/hud/LevelNotifications.h"

#include "core/Phase.h"
#include "core/config/GlobalConfig.h"
#include "core/lifecycle/Lifecycle.h"
#include "core/scene/InterSceneContext.h"
#include "online/account/NimbraFacebookService.h"
#include "online/account/NimbraGooglePlayService.h"
#include "online/ads/RewardedAdsManager.h"
#include "online/messages/MailboxManager.h"
#include "online/messages/NimbraDevMsgService.h"
#include "online/requests/NimbraVersionService.h"
#include "online/savegame/NimbraSavegameService.h"
#include "rules/DailyRaffleManager.h"
#include "rules/GameProgressManager.h"
#include "rules/TutorialManager.h"
#include "rules/WalletManager.h"
#include "rules/WheelOfFortuneManager.h"
#include "screens/friends/ServerFunctionalityContext.h"
#include "ui/MenuPause.h"
#include "ui/ScreenController.h"
#include "ui/ShopOpener.h"

using engine::Callback;

namespace velmora::ui {

REGISTER_COMPONENT(LevelNotifications, Phase::Interface);

namespace {
constexpr int kInvitationSector = 8;
constexpr const char* kInvitationSeen = "FB_Notify_Seen";
constexpr int kWheelSector = 10;
constexpr const char* kWheelId = "DefaultWOF";
}  // namespace

void LevelNotifications::OnStart() {
    using Self = LevelNotifications;
    using enum NotificationType;
    Notifications->NotificationClicked.Add<&Self::OnClicked>(this);
    engine::Event<>& sectorChanged = GameProgressManager::Instance().SectorChanged;
    // One icon stands for three causes, so there is one opener, and the two account conflicts only
    // add further events for the same check.
    Tell<&Self::CheckOtherGames, &Self::ShowOtherGame>(
        SyncNotification, NimbraSavegameService::Instance().NewerCloudSaveGameStateDetected);
    Follow<&Self::CheckOtherGames>(NimbraFacebookService::Instance().AccountConflict);
    Follow<&Self::CheckOtherGames>(NimbraGooglePlayService::Instance().AccountConflict);
    Tell<&Self::OnDevMessages, &Self::ShowDevMessages>(AdminMessageNotification,
                                                       NimbraDevMsgService::Instance().DevMsgReceived);
    Tell<&Self::CheckInvitation, &Self::ShowFacebookIntro>(FacebookNotification, sectorChanged);
    Follow<&Self::CheckInvitation>(FBManager::Instance().SignInStatusChanged);
    Tell<&Self::CheckDailyGifts, &Self::ShowRaffle>(DailyRaffleNotification, sectorChanged);
    // The wheel has an opener but no check of its own: CheckDailyGifts decides on both icons.
    openers[RaffleWheel] = Callback<>::Of<&Self::ShowWheel>(this);
    // Added without a call at once, as Tell has just run the same check for the raffle.
    if (auto* menus = ScreenController::MenuInstance())
        menus->ScreenChanged.Add<&Self::CheckDailyGifts>(this);
    Tell<&Self::CheckFreeCrystals, &Self::ShowFreeCrystals>(FreeCrystalNotification, sectorChanged);
    Tell<&Self::OnNewVersion, &Self::ShowNewVersion>(NewVersionDetected,
                                                     NimbraVersionService::Instance().NewVersionDetected);
    Tell<&Self::CheckMail, &Self::ShowMail>(Mailbox, MailboxManager::Instance().NewMessagesReceived);
}

void LevelNotifications::SetShown(NotificationType type, bool isShown) {
    isShown ? Notifications->AddNotification(type, true) : Notifications->RemoveNotification(type);
}

// ---- the player's other savegames ----

void LevelNotifications::CheckOtherGames() {
    // The icon goes only when none of the three causes is left, so settling one conflict can't
    // hide another.
    SetShown(NotificationType::SyncNotification,
             NimbraFacebookService::Instance().HasAccountConflict() ||
                 NimbraGooglePlayService::Instance().HasAccountConflict() ||
                 NimbraSavegameService::Instance().HasNewerCloudSaveState());
}

void LevelNotifications::ShowOtherGame() {
    // One tap deals with one cause, in this order. If both accounts are in conflict, the Facebook
    // one comes first, and the icon stays for the next tap.
    if (NimbraFacebookService::Instance().HasAccountConflict())
        return ShowAccountConflict(NimbraFacebookService::Instance(), "FACEBOOK");
    if (NimbraGooglePlayService::Instance().HasAccountConflict())
        return ShowAccountConflict(NimbraGooglePlayService::Instance(), "GOOGLE");
    // Nothing is left to ask when the cause has gone since the icon was shown, so the check takes
    // the icon away.
    NimbraSavegameService::Instance().HasNewerCloudSaveState() ? ShowNewerSavegame() : CheckOtherGames();
}

/// The conflict stays until the other savegame is loaded: if that fails, the player is asked again.
void LevelNotifications::TakeGameFrom(const char* kind) {
    // Must be set before the state changes, as it tells the restoring which service to take the
    // game from.
    util::InterSceneContext::Instance().Set(util::SceneKeys::SyncAuth, std::string(kind));
    Lifecycle::Instance().switchState(LifecycleState::SyncDown);
}

void LevelNotifications::ShowAccountConflict(AccountLinking& service, const char* kind) {
    const auto config = std::make_shared<FacebookConflictConfig>();
    config->LocalUserHighestSector = GameProgressManager::Instance().HighestSector();
    config->LocalUserDimension = GameProgressManager::Instance().Dimension();
    config->RemoteUserHighestSector = service.GetConnctedUserMeta("HighestSector").value_or("");
    config->RemoteUserDimension = service.GetConnctedUserMeta("Dimension").value_or("");
    // The callback outlives this call and holds the service by reference. Both callers pass a
    // service's Instance(), and a string literal as the kind, so neither ends with this function.
    config->EndedCallback = Callback<std::optional<FacebookConflictResolution>>::Do(
        this, [this, &service, kind](std::optional<FacebookConflictResolution> resolution) {
            if (!resolution) return;  // closed without an answer: the icon stays
            if (resolution == FacebookConflictResolution::UseCloud) return TakeGameFrom(kind);
            // Keeping the local game links the account to it, and the remaining answer signs out.
            // Both settle the conflict, so it is cleared before the check looks at it again.
            resolution == FacebookConflictResolution::UseLocal ? service.ConnectAccount() : service.SignOut();
            service.ClearAccountConflict();
            CheckOtherGames();
        });
    OpenScreen(ConflictScreen, config, &FacebookConflictConfig::EndedCallback);
}

void LevelNotifications::ShowNewerSavegame() {
    const NimbraSavegameService& service = NimbraSavegameService::Instance();
    const auto config = std::make_shared<NewSavegameConfig>();
    config->CloudDimension = service.GetServerStateMeta("Dimension").value_or("N/A");
    config->CloudHighestSector = service.GetServerStateMeta("HighestSector").value_or("N/A");
    // TakeGameFrom is static, so this callback needs no pointer to the component. A refusal
    // changes nothing, and the icon stays.
    config->EndedCallback = Callback<bool>::Do([](bool isWanted) {
        if (isWanted) TakeGameFrom("SESSIONID");
    });
    OpenScreen(NewSavegameScreen, config, &NewSavegameConfig::EndedCallback);
}

// ---- the social network ----

/// The invitation is shown from the second dimension on, until the player has answered it once.
void LevelNotifications::CheckInvitation() {
    const GameProgressManager& progress = GameProgressManager::Instance();
    // The present sector counts here, not the highest one. In dimension 2 the icon shows in sector
    // 8 but not in sector 7, and in dimension 1 it doesn't show even in sector 20.
    SetShown(NotificationType::FacebookNotification,
             !FBManager::Instance().IsLoggedIn() && progress.CurrentSector() >= kInvitationSector &&
                 progress.Dimension() > 1 && !TutorialManager::Instance().ExistsTutorialKey(kInvitationSeen));
}

void LevelNotifications::ShowFacebookIntro() {
    // Taken away at the tap. OnFacebookIntroEnded brings it back only if the player gave no
    // answer.
    SetShown(NotificationType::FacebookNotification, false);
    const auto config = std::make_shared<FacebookIntroConfig>();
    config->EndedCallback =
        Callback<std::optional<bool>>::Of<&LevelNotifications::OnFacebookIntroEnded>(this);
    OpenScreen(FacebookIntroScreen, config, &FacebookIntroConfig::EndedCallback);
}

void LevelNotifications::OnFacebookIntroEnded(std::optional<bool> wantsIn) {
    if (!wantsIn) return CheckInvitation();  // closed without an answer: the icon returns
    // Yes and no both count as an answer. The key is set before the login starts, so a login that
    // fails doesn't bring the invitation back.
    TutorialManager::Instance().SetTutorialKey(kInvitationSeen, true);
    if (!*wantsIn) return;
    TimeManager::Instance().StopForMenu();  // the login isn't a screen that would pause the game
    // After a failed login no screen opens that could end the pause by closing, so the pop event
    // is sent by hand. Without it the game would stay stopped.
    FBManager::Instance().LogIn(Callback<bool>::Do(this, [this](bool isIn) {
        isIn ? OpenScreen(FacebookLoginScreen) : TimeManager::Instance().HandleMenuScreenPopEvent();
    }));
}

// ---- news ----

void LevelNotifications::OnDevMessages() {
    SetShown(NotificationType::AdminMessageNotification,
             NimbraDevMsgService::Instance().HasPendingDevMessages());
}

/// Shows the pending messages one after the other.
void LevelNotifications::ShowDevMessages() {
    const auto message = NimbraDevMsgService::Instance().GetNextDevMessage();
    // The icon may be out of date. With no message to show, the check corrects it instead of
    // opening an empty screen.
    if (!message) return OnDevMessages();
    const auto config = std::make_shared<DevMessageConfig>();
    config->Text = message->message;
    // The callback keeps its own copy of the message, because the local one is gone by the time
    // the player answers.
    config->EndedCallback = Callback<bool>::Do(this, [this, message = *message](bool isRead) {
        if (!isRead) return;  // closed without an answer: the icon stays
        NimbraDevMsgService::Instance().ProcessDevMsgActions(message);
        // Calls the opener again from its own callback, so one tap leads through all pending
        // messages. Closing one without an answer breaks the chain, and the icon stays for the
        // rest.
        if (NimbraDevMsgService::Instance().HasPendingDevMessages()) return ShowDevMessages();
        OnDevMessages();
    });
    OpenScreen(DevMessageScreen, config, &DevMessageConfig::EndedCallback);
}

void LevelNotifications::OnNewVersion() {
    SetShown(NotificationType::NewVersionDetected, NimbraVersionService::Instance().NewVersionAvailable());
}

void LevelNotifications::ShowNewVersion() {
    const auto config = std::make_shared<OutdatedClientConfig>();
    config->Version = NimbraVersionService::Instance().NewestVersion();
    config->URL = NimbraVersionService::Instance().UpdateLink();
    // Here NewVersionDetected is the member, the screen to open. In OnStart the same name means
    // the notification type, because the using enum there hides the member. The icon isn't removed
    // by the tap.
    OpenScreen(NewVersionDetected, config, &OutdatedClientConfig::ClosedCallback);
}

/// The icon is shown until the player has opened the mailbox.
void LevelNotifications::CheckMail() {
    const MailboxManager& mailbox = MailboxManager::Instance();
    const int count = mailbox.MessageCount();
    // ShowMail opens the mailbox through the context, so without one there is no icon to tap. With
    // 3 messages that aren't new the icon is hidden too, though the count is still set to 3.
    SetShown(NotificationType::Mailbox,
             count > 0 && mailbox.HasNewMessages() && ServerFunctionalityContext::Instance());
    Notifications->SetCount(NotificationType::Mailbox, count);
}

void LevelNotifications::ShowMail() {
    if (auto* context = ServerFunctionalityContext::Instance()) context->OpenMailboxScreen();
}

// ---- gifts ----

/// The wheel's icon appears after today's gift was taken from the calendar. The player can also take either
/// in the game menu, so this is called whenever a menu opens or closes.
void LevelNotifications::CheckDailyGifts() {
    // While a menu is open both icons stay as they are.
    if (MenuPause::IsMenuOpen()) return;  // called again when it closes
    const int sector = GameProgressManager::Instance().HighestSector();
    // Below the unlock sector the check ends without touching either icon, and that holds for the
    // wheel too, whatever its own sector is.
    if (sector < GlobalConfig::Instance().DailyRaffle.UnlockSector) return;
    const bool hasGift = DailyRaffleManager::Instance().IsRewardAvailable();
    SetShown(NotificationType::DailyRaffleNotification, hasGift);
    // The two icons exclude each other. In sector 12, with the raffle unlocked, an open gift shows
    // only the raffle icon. Once it is taken, the wheel's icon follows if a free spin is left.
    SetShown(NotificationType::RaffleWheel,
             !hasGift && sector >= kWheelSector &&
                 WheelOfFortuneManager::Instance().IsFreeSpinavailable(kWheelId));
}

void LevelNotifications::ShowDailyGift(NotificationType type,
                                       const ScreenReference<SimpleScreenConfig>& screen) {
    // Hidden at the tap, so it can't be tapped twice. If the player leaves without taking the
    // gift, the check after closing shows the icon again.
    SetShown(type, false);
    OpenScreen(screen, Callback<>::Of<&LevelNotifications::CheckDailyGifts>(this));
}

void LevelNotifications::CheckFreeCrystals() {
    // This check only adds the icon. A call in which a condition fails leaves it as it is, and
    // ShowFreeCrystals takes it away.
    if (WalletManager::Instance().GetFreeGiftAvailableCount() > 0 &&
        RewardedAdsManager::Instance().IsRewardedAdAvailable() &&
        GameProgressManager::Instance().HighestSector() >=
            GlobalConfig::Instance().AdPackageConfig.CrystalUnlockSector)
        SetShown(NotificationType::FreeCrystalNotification, true);
}

void LevelNotifications::ShowFreeCrystals() {
    SetShown(NotificationType::FreeCrystalNotification, false);
    const auto config = std::make_shared<FreeCrystalConfig>();
    config->ClosedCallback = Callback<bool>::Of<&LevelNotifications::OnFreeCrystalsClosed>(this);
    OpenScreen(FreeCrytsalsMultiAd, config, &FreeCrystalConfig::ClosedCallback);
}

void LevelNotifications::OnFreeCrystalsClosed(bool watched) {
    // The icon returns as long as gifts are left, whether or not the player has watched. The
    // rewards don't depend on that: with 2 gifts left after watching, both steps run.
    if (WalletManager::Instance().GetFreeGiftAvailableCount() > 0)
        Notifications->AddNotification(NotificationType::FreeCrystalNotification, false);
    if (watched)
        ShopOpener::StopToShowRewards(
            std::make_shared<PremiumRewardConfig>(Rewards{WalletManager::FreeGift()}));
}

}  // namespace velmora::ui
