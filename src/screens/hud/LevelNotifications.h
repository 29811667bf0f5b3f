#pragma once

// Decides which notification icons are shown beside the fight, and what a tap on each of them opens. Each
// kind of notification has a line in OnStart:
//
//     Tell<&Self::CheckMail, &Self::ShowMail>(NotificationType::Mailbox, mailbox.NewMessagesReceived);
//
// The first function shows the icon, or takes it away; the second opens its screen.

#include <map>

#include "screens/gifts/FreeCrystalConfig.h"
#include "screens/hud/NotificationsPanelUI.h"
#include "screens/messages/DevMessageScreen.h"
#include "screens/signins/FacebookConflictScreen.h"
#include "screens/signins/FacebookIntroScreen.h"
#include "screens/signins/NewSavegameScreen.h"
#include "ui/OpenScreen.h"
#include "ui/OutdatedClientScreen.h"

namespace velmora {
class AccountLinking;
}

namespace velmora::ui {

class LevelNotifications : public engine::Component {
public:
    void Fields(engine::FieldList& f) {
        f.Required(FIELDS(Notifications, DevMessageScreen, NewSavegameScreen, ConflictScreen,
                          FacebookIntroScreen, FacebookLoginScreen, DailyRaffleScreen, RaffleWheelScreen,
                          FreeCrytsalsMultiAd, NewVersionDetected));
    }
    void OnStart() override;

private:
    /// Adds the listener and also calls it at once: the event may have been raised before this scene began.
    template <auto Member>
    void Follow(engine::Event<>& event) {
        event.Add<Member>(this);
        (this->*Member)();
    }
    template <auto Check, auto Open>
    void Tell(NotificationType type, engine::Event<>& event) {
        openers[type] = engine::Callback<>::Of<Open>(this);
        Follow<Check>(event);
    }
    void SetShown(NotificationType type, bool isShown);
    void OnClicked(NotificationType type) { openers[type](); }

    void CheckOtherGames();
    void OnDevMessages();
    void OnNewVersion();
    void CheckMail();
    void CheckInvitation();
    void CheckDailyGifts();
    void CheckFreeCrystals();

    void ShowOtherGame();
    void ShowNewerSavegame();
    /// `kind` is the value of SceneKeys::SyncAuth for restoring the game from that service.
    void ShowAccountConflict(AccountLinking& service, const char* kind);
    static void TakeGameFrom(const char* kind);
    void ShowFacebookIntro();
    void OnFacebookIntroEnded(std::optional<bool> wantsIn);
    void ShowDevMessages();
    void ShowNewVersion();
    void ShowMail();
    void ShowRaffle() { ShowDailyGift(NotificationType::DailyRaffleNotification, DailyRaffleScreen); }
    void ShowWheel() { ShowDailyGift(NotificationType::RaffleWheel, RaffleWheelScreen); }
    void ShowDailyGift(NotificationType type, const ScreenReference<SimpleScreenConfig>& screen);
    void ShowFreeCrystals();
    void OnFreeCrystalsClosed(bool watched);

    engine::Ref<NotificationsPanelUI> Notifications;
    ScreenReference<DevMessageConfig> DevMessageScreen;
    ScreenReference<NewSavegameConfig> NewSavegameScreen;
    ScreenReference<FacebookConflictConfig> ConflictScreen;
    ScreenReference<FacebookIntroConfig> FacebookIntroScreen;
    ScreenReference<SimpleScreenConfig> FacebookLoginScreen;
    ScreenReference<SimpleScreenConfig> DailyRaffleScreen, RaffleWheelScreen;
    ScreenReference<FreeCrystalConfig> FreeCrytsalsMultiAd;
    ScreenReference<OutdatedClientConfig> NewVersionDetected;

    std::map<NotificationType, engine::Callback<>> openers;
};

}  // namespace velmora::ui
