#pragma once

// Asks before a fight against an event's boss which ship to use: the player's own or a friend's.

#include "screens/events/ChristmasEventBossFriendListEntryUI.h"
#include "screens/events/EventScreen.h"
#include "ui/PooledList.h"

namespace velmora::ui {

class ChristmasEventBossFriendListScreen : public EventScreen {
public:
    void Fields(engine::FieldList& f);
    void Show(bool firstTime) override;
    void OnCreate() override;
    void OnUpdate() override;
    void onObjectReleased(engine::Object& released) override;

private:
    void ShowPlayer();
    void ShowPicture();
    void ShowView(const engine::Ref<engine::Object>& shown);
    void updateFriendsList();
    void updateHighlights();
    void onPlayerClicked();
    void onFriendClicked(std::string userId);
    void onInviteClicked();
    void onAttackButton();

    engine::Ref<TutorialAwareButton> AttackButton, PlayerButton, InviteButton;
    engine::Ref<engine::Text> PlayerName, PlayerSector, PlayerPower;
    engine::Ref<engine::Image> PlayerImage;
    std::shared_ptr<engine::Sprite> PlayerDefaultSprite;  // for players without a profile picture
    engine::Ref<engine::Text> Cost;                       // in energy
    engine::Ref<engine::Object> PlayerHighlight, Content;
    engine::Ref<engine::Object> ScrollView, WaitView, InviteView;  // only one is visible
    std::shared_ptr<engine::Template> FriendEntry;

    std::string selectedFriend;   // empty: the player's own ship
    bool waitForFriends = false;  // for their profiles
    PooledList<ChristmasEventBossFriendListEntryUI> friendEntries;
};

}  // namespace velmora::ui
