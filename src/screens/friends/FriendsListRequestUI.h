#pragma once

// The friend requests that are stored with the player's progress. New ones arrive in the mailbox instead.

#include "screens/friends/FriendsPanelUI.h"

namespace velmora::ui {

class FriendsListRequestUI : public FriendsPanelUI {
public:
    void Fields(engine::FieldList& f) { FriendsPanelUI::Fields(f), f.Required(FIELDS(NoPending)); }
    void onShow() override;

private:
    void onAccept(FriendEntryUI& entry);
    void onDeny(FriendEntryUI& entry);

    engine::Ref<engine::Object> NoPending;
};

}  // namespace velmora::ui
