/*
 * Makes a tapped tab the current one, disables its button and enables the others, and only then
 * tells the listeners of TabChanged.
 */
#include "screens/friends/FriendListTabUI.h"

namespace velmora::ui {

REGISTER_COMPONENT(FriendListTabUI);

void FriendListTabUI::OnCreate() {
    for (size_t i = 0; i < kTabs; ++i)
        Buttons[i]->Clicked.Add(this, [this, i] { SetTab(static_cast<FriendTab>(i)); });
}

void FriendListTabUI::SetTab(FriendTab tab) {
    currentTab = tab;
    for (size_t i = 0; i < kTabs; ++i) Buttons[i]->SetInteractable(i != static_cast<size_t>(tab));
    TabChanged(tab);
}

}  // namespace velmora::ui
