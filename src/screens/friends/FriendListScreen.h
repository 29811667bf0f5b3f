#pragma once

// The player's friends, the search for other players, and the friend requests that need an answer. A player
// without friends starts with the search.

#include "screens/friends/FriendListTabUI.h"
#include "screens/hud/MenuSubUI.h"
#include "ui/MenuScreen.h"

namespace velmora::ui {

class FriendListScreen : public MenuScreen {
public:
    void Fields(engine::FieldList& f) {
        MenuScreen::Fields(f);
        f.Required(FIELDS(Tabs));
        f.Required("ListUI", Panels[0]), f.Required("InviteUI", Panels[1]),
            f.Required("RequestUI", Panels[2]);
    }
    void Show(bool firstTime) override;

    void OnCreate() override;
    void onObjectReleased(engine::Object& released) override;

private:
    void HidePanels();
    void onTabschanged(FriendListTabUI::FriendTab tab);

    engine::Ref<FriendListTabUI> Tabs;
    std::array<engine::Ref<MenuSubUI>, FriendListTabUI::kTabs> Panels;
};

}  // namespace velmora::ui
