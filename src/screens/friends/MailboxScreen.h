#pragma once

// What others have sent to the player: gifts of friends, which can be taken all at once, and requests.

#include "screens/friends/MailboxSubUI.h"
#include "ui/MenuScreen.h"
#include "ui/PooledList.h"

namespace velmora::ui {

class MailboxScreen : public MenuScreen {
public:
    void Fields(engine::FieldList& f) {
        MenuScreen::Fields(f);
        f.Required(FIELDS(Content, TakeAllButton, EmptyPlaceholder, FriendTokenGift, FriendRequest));
    }
    void Show(bool firstTime) override;
    /// Marks all messages as seen when the mailbox is closed.
    void OnHide(bool lastTime) override;

    void OnCreate() override;
    void onObjectReleased(engine::Object& released) override;

private:
    void OnTakeAll();

    engine::Ref<engine::Object> Content, EmptyPlaceholder;
    engine::Ref<TutorialAwareButton> TakeAllButton;
    std::shared_ptr<engine::Template> FriendTokenGift, FriendRequest;

    PooledList<MailboxSubUI> messageUis;
};

}  // namespace velmora::ui
