#pragma once

// The game menu's buttons for friends, mailbox, chat and the daily gifts.

#include "ui/LocalizableText.h"
#include "ui/OpenScreen.h"
#include "ui/TutorialAwareButton.h"

namespace velmora::ui {

class GameMenuFriends : public engine::Component, public IPoolingAware {
public:
    void Fields(engine::FieldList& f) {
        f.Required(FIELDS(WheelOfFortuneButton, WheelOfFortuneScreen, DailyRaffleButton, DailyRaffleScreen,
                          FriendsButton, MailboxButton, MailboxText, MailboxBadge, ChatServerButton));
    }
    void OnCreate() override;
    void Reset() override { ShowMail(); }
    void OnUpdate() override { ShowMail(); }
    void onObjectReleased(engine::Object&) override {}

private:
    /// Counts the messages once the profiles of all senders are there.
    void ShowMail();
    void OnWheel() { OpenScreen(WheelOfFortuneScreen); }
    void OnRaffle() { OpenScreen(DailyRaffleScreen, {.IsOverlay = true}); }
    void OnFriends();
    void OnMailbox();
    void OnChat();

    engine::Ref<TutorialAwareButton> WheelOfFortuneButton, DailyRaffleButton, FriendsButton, MailboxButton;
    engine::Ref<TutorialAwareButton> ChatServerButton;
    ScreenReference<SimpleScreenConfig> WheelOfFortuneScreen, DailyRaffleScreen;
    engine::Ref<LocalizableText> MailboxText;
    engine::Ref<engine::Object> MailboxBadge;
};

}  // namespace velmora::ui
