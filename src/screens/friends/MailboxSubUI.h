#pragma once

// A letter in the mailbox: who sent it, and how long it waits. What can be done with it is the business of
// the two kinds: FriendRequestEntryUI and FriendTokenGiftEntryUI.

#include "online/messages/MailboxManager.h"
#include "screens/friends/PlayerCardUI.h"
#include "ui/TutorialAwareButton.h"

namespace velmora::ui {

class MailboxSubUI : public engine::Component {
public:
    using Needs = PlayerCardUI;

    void Fields(engine::FieldList& f) { f.Required("Timer", Timer); }
    virtual void SetData(std::shared_ptr<const MailboxManager::MailboxObj> message);

    void OnUpdate() override;

protected:
    /// Also what the player has dealt with a moment ago, in this frame perhaps.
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
