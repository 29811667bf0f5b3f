/*
 * Lists friends and, below them, invited players, and handles gifts and removals. updateUI
 * rebuilds everything from the stored friends and the current mode. Profiles that arrive later
 * only set isOutdated, and the next OnUpdate redraws. Removing goes from the entry's button
 * through a question to onFriendRemove or onAbortInvite, which apply a transaction and redraw.
 * Only the removal of friends has a daily limit.
 */
#include "screens/friends/FriendsListListUI.h"

#include <climits>
#include <utility>

#include "actions/FriendTransactions.h"
#include "core/Phase.h"
#include "core/config/GlobalConfig.h"
#include "engine/Log.h"
#include "engine/Platform.h"
#include "gamedb/TransactionDBManager.h"
#include "gamedb/model/Inventory.h"
#include "online/friends/FriendsManager.h"
#include "online/friends/UserInfoManager.h"
#include "screens/hud/HudParticleManager.h"

using engine::Callback;
using velmora::transaction::TransactionDBManager;

namespace velmora::ui {

REGISTER_COMPONENT(FriendsListListUI, Phase::Interface);

namespace {

const transaction::db::InventoryFriends& Friends() {
    return TransactionDBManager::Instance().Inventory().friends;
}

engine::DateTime Today() { return engine::TheClock().LocalNow(); }

}  // namespace

void FriendsListListUI::OnCreate() { ModeButton->Clicked.Add<&FriendsListListUI::onModeButton>(this); }

void FriendsListListUI::onShow() {
    // Delete mode doesn't outlast a visit: whoever opens the panel again sees gift buttons first.
    mode = Mode::Default;
    updateUI();
}

void FriendsListListUI::OnUpdate() {
    if (isOutdated) updateUI();
}

void FriendsListListUI::updateUI() {
    // Cleared before the list is built, so a profile that reports in during the work still causes
    // another redraw.
    isOutdated = false;
    entries.Clear();
    FriendsCount->SetText(FriendsManager::FriendsCount(), GlobalConfig::Instance().FriendsConfig.MaxFriends);
    const std::vector<std::string> friends = Friends().GetFriends();
    AddEntries(friends,
               mode == Mode::Delete ? FriendEntryUI::Mode::FriendDelete : FriendEntryUI::Mode::Friend);
    const std::vector<std::string> invited = Friends().GetOutgoingInvites();
    ModeButton->Owner().SetActive(!friends.empty());
    Invites->SetActive(!invited.empty());
    NoFriends->SetActive(friends.empty() && invited.empty());
    // Has to happen between the two AddEntries calls: the header moves behind the friends, and the
    // invited players are then added after it.
    Invites->SetSiblingIndex(INT_MAX);
    AddEntries(invited, FriendEntryUI::Mode::OutgoingInvite);
}

void FriendsListListUI::AddEntries(std::vector<std::string> ids, FriendEntryUI::Mode entryMode) {
    // Sorts its own copy of the ids, each group by itself. Newly arrived profiles may change the
    // order, so a redraw sorts again.
    UserInfoManager::Instance().SortByPower(ids);
    for (const std::string& id : ids) {
        FriendEntryUI* entry = AddEntry(id, entryMode);
        // The template is the same for each entry, so if one can't be had, the rest are not tried.
        if (!entry) return;
        entry->Card().DataUpdated.Add<&FriendsListListUI::onDataUpdated>(this);
        entry->RemoveClicked.Add<&FriendsListListUI::onRemoveButton>(this);
        entry->GiftClicked.Add<&FriendsListListUI::onGift>(this);
    }
}

void FriendsListListUI::onModeButton() {
    mode = mode == Mode::Default ? Mode::Delete : Mode::Default;
    updateUI();
}

void FriendsListListUI::onGift(FriendEntryUI& entry) {
    // The entry disables its button by the same test, but only at its next update; a tap may come
    // before that.
    if (!FriendsManager::CanSendGift(entry.UserId())) return Warn(MaxGift);
    constexpr int tokens = transaction::kFriendGift;
    if (!TransactionDBManager::Instance().ApplyTransaction(
            transaction::SendFriendGiftTransaction(entry.UserId(), tokens, Today(), kTellNow)))
        return;
    // One icon flies for each token. The list needs no redraw, as the entry updates its gift
    // button by itself.
    if (HudParticleManager* icons = HudParticleManager::Instance())
        icons->SpawnParticles(HudParticle, entry.GiftButtonPosition(), tokens,
                              HudPositionType::FriendsTokenUI, HudParticleImage, {});
}

// ---- removing friends ----

void FriendsListListUI::onRemoveButton(FriendEntryUI& entry) {
    // The remove button also stands on invited players, so the stored friends decide which
    // question is asked.
    if (Friends().IsFriend(entry.UserId()))
        return AskAbout(entry.UserId(), WarnRemove, &FriendsListListUI::onFriendRemove);
    engine::LogInfo("On abort!");
    AskAbout(entry.UserId(), WarnAbort, &FriendsListListUI::onAbortInvite);
}

void FriendsListListUI::AskAbout(const std::string& userId, const Question& question,
                                 void (FriendsListListUI::*work)(const std::string&)) {
    const SearchUserEntry* user = UserInfoManager::Instance().GetUserInfo(userId);
    // The id is copied into the callback because a redraw may hand the entry to another player
    // before the answer comes. A profile that isn't loaded leaves the name in the question empty.
    Ask(question, Callback<>::Do(this, [this, userId, work] { (this->*work)(userId); }),
        {.Text = user ? user->name : ""});
}

void FriendsListListUI::onFriendRemove(const std::string& userId) {
    // Checked after the player has said yes. With a limit of 5, the fifth removal passes at a
    // count of 4, and the sixth is refused.
    if (Friends().deleteCount.GetCount(Today()) >= GlobalConfig::Instance().FriendsConfig.MaxDeletesPerDay)
        return Warn(MaxDeletes);
    TransactionDBManager::Instance().ApplyTransaction(
        transaction::CancelFriendshipTransaction(userId, Today()));
    updateUI();
}

void FriendsListListUI::onAbortInvite(const std::string& userId) {
    TransactionDBManager::Instance().ApplyTransaction(transaction::AbortFriendInviteTransaction(userId));
    updateUI();
}

}  // namespace velmora::ui
