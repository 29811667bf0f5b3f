/*
 * Lets the player pick a ship and hands the choice over to the fight. Show resets the screen,
 * requests the friends' profiles and shows the waiting view; OnUpdate then checks until all
 * profiles are cached, and only then builds the list. Taps on the player or a friend both end in
 * onFriendClicked, which stores the choice in selectedFriend. onAttackButton writes it to the
 * scene context and changes the state of the game.
 */
#include "screens/events/ChristmasEventBossFriendListScreen.h"

#include "core/Phase.h"
#include "core/lifecycle/Lifecycle.h"
#include "core/scene/InterSceneContext.h"
#include "core/texts/GameUtil.h"
#include "gamedb/TransactionDBManager.h"
#include "gamedb/model/Inventory.h"
#include "online/account/FBManager.h"
#include "online/friends/UserInfoManager.h"
#include "rules/GameContext.h"
#include "rules/GameProgressManager.h"
#include "rules/ProgressUtil.h"
#include "screens/friends/ServerFunctionalityContext.h"

namespace velmora::ui {

REGISTER_COMPONENT(ChristmasEventBossFriendListScreen, Phase::Interface);

namespace {

std::vector<std::string> FriendIds() {
    return transaction::TransactionDBManager::Instance().Inventory().friends.GetFriends();
}

}  // namespace

void ChristmasEventBossFriendListScreen::Fields(engine::FieldList& f) {
    EventScreen::Fields(f);
    f.Required(FIELDS(AttackButton, PlayerButton, InviteButton, PlayerName, PlayerSector, PlayerPower,
                      PlayerImage, PlayerDefaultSprite, PlayerHighlight, FriendEntry, Content, ScrollView,
                      WaitView, InviteView));
    f(FIELDS(Cost));
}

void ChristmasEventBossFriendListScreen::OnCreate() {
    EventScreen::OnCreate();
    WhenTapped<&ChristmasEventBossFriendListScreen::onAttackButton>(AttackButton, this);
    WhenTapped<&ChristmasEventBossFriendListScreen::onPlayerClicked>(PlayerButton, this);
    WhenTapped<&ChristmasEventBossFriendListScreen::onInviteClicked>(InviteButton, this);
}

void ChristmasEventBossFriendListScreen::Show(bool) {
    // The profile picture may arrive after the screen has opened; this replaces the default one
    // then.
    Listen<&ChristmasEventBossFriendListScreen::ShowPicture>(FBManager::Instance().UserDataReceived);
    ShowPlayer();
    if (Cost) Cost->SetText(std::to_string(Event().EnergyAmount()));
    friendEntries.Clear();
    const std::vector<std::string> friends = FriendIds();
    // Without friends there is nothing to wait for: the invitation stays, and OnUpdate returns at
    // its first check.
    waitForFriends = !friends.empty();
    ShowView(waitForFriends ? WaitView : InviteView);
    if (waitForFriends) UserInfoManager::Instance().RequestUserInfo(friends);
    // Each time the screen is shown, the choice starts with the player's own ship, so a friend
    // chosen earlier isn't kept.
    onPlayerClicked();
    // If the profiles are already cached, the list replaces the waiting view right away.
    OnUpdate();
}

void ChristmasEventBossFriendListScreen::onObjectReleased(engine::Object& released) {
    EventScreen::onObjectReleased(released);
    friendEntries.Clear();
}

void ChristmasEventBossFriendListScreen::ShowPlayer() {
    // A name may contain characters that the label would read as markup.
    PlayerName->SetText(LocalizableText::EscapeMarkup(GameContext::Instance().PlayerName()));
    PlayerSector->SetText(std::to_string(GameProgressManager::Instance().HighestSector()));
    PlayerPower->SetText(util::GameUtil::DoubleToText(ProgressUtil::GetPowerFigure()));
    ShowPicture();
}

void ChristmasEventBossFriendListScreen::ShowPicture() {
    FBManager& network = FBManager::Instance();
    const auto picture = network.IsLoggedIn() ? network.UserImage() : nullptr;
    PlayerImage->SetSprite(picture ? picture : PlayerDefaultSprite);
}

void ChristmasEventBossFriendListScreen::ShowView(const engine::Ref<engine::Object>& shown) {
    // Compares the objects themselves, so the argument has to be one of these three views.
    for (const auto& view : {ScrollView, WaitView, InviteView}) view->SetActive(view.Get() == shown.Get());
}

void ChristmasEventBossFriendListScreen::OnUpdate() {
    // One missing profile holds back the whole list, because sorting by power and the entries need
    // them all.
    if (!waitForFriends || !UserInfoManager::Instance().AreCached(FriendIds())) return;
    // Cleared first, so the list is built once per Show and not at every update.
    waitForFriends = false;
    ShowView(ScrollView);
    updateFriendsList();
}

void ChristmasEventBossFriendListScreen::updateFriendsList() {
    friendEntries.Clear();
    std::vector<std::string> friends = FriendIds();
    UserInfoManager::Instance().SortByPower(friends);
    for (const std::string& id : friends) {
        auto* entry = friendEntries.Add(FriendEntry, *Content);
        if (!entry) return;
        entry->SetUserId(id);
        Listen<&ChristmasEventBossFriendListScreen::onFriendClicked>(entry->Clicked);
    }
    // New entries don't know the choice yet, so their highlights are set once the list is
    // complete.
    updateHighlights();
}

// ---- the choice ----

void ChristmasEventBossFriendListScreen::updateHighlights() {
    PlayerHighlight->SetActive(selectedFriend.empty());
    // An empty choice matches no friend's id, which leaves only the player highlighted.
    for (const auto& entry : friendEntries) entry->SetSelected(entry->UserId() == selectedFriend);
}

// An empty id stands for the player, so both kinds of tap share one path.
void ChristmasEventBossFriendListScreen::onPlayerClicked() { onFriendClicked({}); }

void ChristmasEventBossFriendListScreen::onFriendClicked(std::string userId) {
    selectedFriend = std::move(userId);
    updateHighlights();
}

void ChristmasEventBossFriendListScreen::onInviteClicked() {
    if (auto* players = ServerFunctionalityContext::Instance()) players->OpenFriendsScreen();
}

void ChristmasEventBossFriendListScreen::onAttackButton() {
    util::InterSceneContext& scenes = util::InterSceneContext::Instance();
    // The context has to be filled before the state changes, since the choice is passed on only
    // through it.
    scenes.Set(util::SceneKeys::GameEventId, Event().Id);
    scenes.Set(util::SceneKeys::GameEventPlayerSelected, selectedFriend.empty());
    // The id is left untouched for the player's own ship; GameEventPlayerSelected tells the two
    // cases apart.
    if (!selectedFriend.empty()) scenes.Set(util::SceneKeys::GameEventFriendId, selectedFriend);
    Lifecycle::Instance().switchState(LifecycleState::BossDimension);
}

}  // namespace velmora::ui
