#pragma once

// Players who wait for an answer. New ones ask in the mailbox; here are those that the game already knows.

#include "screens/friends/FriendsPanelUI.h"

namespace velmora::ui {

class FriendsListRequestUI : public FriendsPanelUI {
public:
    void Fields(engine::FieldList& f) { FriendsPanelUI::Fields(f), f.Required("NoPending", NoPending); }
    void onShow() override;

private:
    void onAccept(FriendEntryUI& entry);
    void onDeny(FriendEntryUI& entry);

    engine::Ref<engine::Object> NoPending;
};

}  // namespace velmora::ui
