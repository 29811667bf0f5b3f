/*
 * Rebuilds the list from MailboxManager's messages whenever the screen is shown, choosing each
 * row's template by the type of its message. Taking all gifts books a transaction for each gift,
 * rebuilds the list through Show and then presents the sum of what was booked. The rows are
 * cleared when the screen is released.
 */
#include "screens/friends/MailboxScreen.h"

#include "actions/FriendTransactions.h"
#include "gamedb/TransactionDBManager.h"
#include "ui/ShopOpener.h"

namespace velmora::ui {

REGISTER_COMPONENT(MailboxScreen);

namespace {

using Gift = MailboxManager::FriendsTokenGift;

}  // namespace

void MailboxScreen::OnCreate() {
    MenuScreen::OnCreate();
    WhenTapped<&MailboxScreen::OnTakeAll>(TakeAllButton, this);
}

void MailboxScreen::Show(bool) {
    messageUis.Clear();
    const auto messages = MailboxManager::Instance().Messages();
    bool hasGifts = false;
    for (const auto& message : messages) {
        // The cast yields null for other kinds of message, and all of those get the FriendRequest
        // template.
        const bool isGift = dynamic_cast<const Gift*>(message.get());
        auto* entry = messageUis.Add(isGift ? FriendTokenGift : FriendRequest, *Content);
        if (entry) entry->SetData(message);
        hasGifts |= isGift;
    }
    EmptyPlaceholder->SetActive(messages.empty());
    TakeAllButton->SetInteractable(hasGifts);
}

void MailboxScreen::OnTakeAll() {
    int tokens = 0;
    for (const auto& message : MailboxManager::Instance().Messages()) {
        const auto* gift = dynamic_cast<const Gift*>(message.get());
        // Gifts whose transaction fails add nothing: of two gifts with 2 and 3 tokens where the
        // second fails, the reward screen shows 2.
        if (gift && transaction::TransactionDBManager::Instance().ApplyTransaction(
                        transaction::TakeFriendGiftTransaction(gift->MessageId(), gift->count)))
            tokens += gift->count;
    }
    Show(false);
    if (tokens > 0)
        ShopOpener::ShowRewards(
            std::make_shared<PremiumRewardConfig>(Rewards{{ConsumableItemType::Friend_Token, 1.0 * tokens}},
                                                  PremiumRewardConfig::IntroType::GenericReward),
            {});
}

void MailboxScreen::OnHide(bool lastTime) {
    if (lastTime) MailboxManager::Instance().MarkMessagesSeen();
}

void MailboxScreen::onObjectReleased(engine::Object& released) {
    MenuScreen::onObjectReleased(released);
    messageUis.Clear();
}

}  // namespace velmora::ui
