#pragma once

// The base class of a message in the mailbox: it shows the sender, and how long until the message expires.
// FriendRequestEntryUI and FriendTokenGiftEntryUI add what the player can do with it.

#include "online/messages/MailboxManager.h"
#include "screens/friends/PlayerCardUI.h"
#include "ui/TutorialAwareButton.h"

namespace velmora::ui {

class MailboxSubUI : public engine::Component {
public:
    using Needs = PlayerCardUI;

    void Fields(engine::FieldList& f) { f.Required(FIELDS(Timer)); }
    virtual void SetData(std::shared_ptr<const MailboxManager::MailboxObj> message);

    void OnUpdate() override;

protected:
    /// Whether the player has already answered the request or taken the gift, even if only in this frame.
    bool IsHandled() const;
    template <class Kind>
    const Kind& DataAs() const {
        return static_cast<const Kind&>(*data);
    }

    std::shared_ptr<const MailboxManager::MailboxObj> data;

private:
    engine::Ref<engine::Text> Timer;
};

}  // namespace velmora::ui
