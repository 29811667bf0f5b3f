#pragma once

// The tabs that choose the visible panel of the friends screen: friends, search or requests.

#include <array>

#include "ui/TutorialAwareButton.h"

namespace velmora::ui {

class FriendListTabUI : public engine::Component {
public:
    enum class FriendTab { List, Invite, Request };
    static constexpr size_t kTabs = 3;

    void Fields(engine::FieldList& f) {
        f.Required("ListButton", Buttons[0]), f.Required("InviteButton", Buttons[1]);
        f.Required("RequestsButton", Buttons[2]);
    }
    engine::Event<FriendTab> TabChanged;
    FriendTab CurrentTab() const { return currentTab; }
    void SetTab(FriendTab tab);

    void OnCreate() override;

private:
    std::array<engine::Ref<TutorialAwareButton>, kTabs> Buttons;
    FriendTab currentTab{};
};

}  // namespace velmora::ui
