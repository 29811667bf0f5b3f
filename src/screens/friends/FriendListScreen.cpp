/*
 * Shows one of three panels at a time. SetTab raises TabChanged, which leads to onTabschanged, so
 * the first panel opens by the same path as a tap on a tab.
 */
#include "screens/friends/FriendListScreen.h"

#include "gamedb/TransactionDBManager.h"
#include "gamedb/model/Inventory.h"

namespace velmora::ui {

REGISTER_COMPONENT(FriendListScreen);

void FriendListScreen::OnCreate() {
    MenuScreen::OnCreate();
    Tabs->TabChanged.Add<&FriendListScreen::onTabschanged>(this);
}

void FriendListScreen::Show(bool) {
    using enum FriendListTabUI::FriendTab;
    const auto& friends = transaction::TransactionDBManager::Instance().Inventory().friends;
    Tabs->SetTab(friends.GetFriends().empty() ? Invite : List);
}

void FriendListScreen::onTabschanged(FriendListTabUI::FriendTab tab) {
    HidePanels();
    // A panel's index must equal its FriendTab value: Request is 2 and selects Panels[2], the
    // RequestUI.
    for (size_t i = 0; i < Panels.size(); ++i) Panels[i]->Owner().SetActive(i == static_cast<size_t>(tab));
    Panels[static_cast<size_t>(tab)]->onShow();
}

void FriendListScreen::HidePanels() {
    for (const auto& panel : Panels) panel->onHide();
}

void FriendListScreen::onObjectReleased(engine::Object& released) {
    MenuScreen::onObjectReleased(released);
    HidePanels();
}

}  // namespace velmora::ui
