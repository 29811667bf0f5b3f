/*
 * Declares the mailbox entry for a friend request, which shows either two buttons or the answer
 * that was given.
 */
#pragma once

#include "screens/friends/MailboxSubUI.h"
#include "ui/OpenScreen.h"

namespace velmora::ui {

/// A friend request in the mailbox.
class FriendRequestEntryUI : public MailboxSubUI {
public:
    // Unknown means that the player hasn't answered yet; it is the one mode in which the buttons
    // are visible.
    enum class Mode { Unknown, Accepted, Denied };

    void Fields(engine::FieldList& f) {
        MailboxSubUI::Fields(f);
        f.Required(FIELDS(AccepButton, DenyButton, AcceptedUI, DeniedUI, MaxFriends));
    }
    void SetData(std::shared_ptr<const MailboxManager::MailboxObj> message) override;
    void OnCreate() override;

private:
    void SetMode(Mode mode);
    void OnAccept();
    void OnDeny();

    engine::Ref<TutorialAwareButton> AccepButton, DenyButton;
    engine::Ref<engine::Object> AcceptedUI, DeniedUI;
    ScreenReference<SimpleScreenConfig> MaxFriends;
};

}  // namespace velmora::ui
