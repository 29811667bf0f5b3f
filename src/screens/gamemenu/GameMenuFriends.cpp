/*
 * Wires the buttons and refreshes the mail counter on every update, so new messages appear without
 * an event. Friends and mailbox go through ServerFunctionalityContext, which may have to wait for
 * data, while the wheel and the raffle open directly.
 */
#include "screens/gamemenu/GameMenuFriends.h"

#include "engine/web/Links.h"
#include "online/messages/MailboxManager.h"
#include "screens/friends/ServerFunctionalityContext.h"
#include "ui/GameLinks.h"

namespace velmora::ui {

REGISTER_COMPONENT(GameMenuFriends);

void GameMenuFriends::OnCreate() {
    WheelOfFortuneButton->Clicked.Add<&GameMenuFriends::OnWheel>(this);
    DailyRaffleButton->Clicked.Add<&GameMenuFriends::OnRaffle>(this);
    FriendsButton->Clicked.Add<&GameMenuFriends::OnFriends>(this);
    MailboxButton->Clicked.Add<&GameMenuFriends::OnMailbox>(this);
    ChatServerButton->Clicked.Add<&GameMenuFriends::OnChat>(this);
}

void GameMenuFriends::ShowMail() {
    const MailboxManager& mailbox = MailboxManager::Instance();
    const int count = mailbox.DataLoaded() ? mailbox.MessageCount() : 0;
    // Empty text means not loaded yet, "(0)" an empty mailbox; with 3 messages it is "(3)" and the
    // badge appears.
    MailboxText->SetText(mailbox.DataLoaded() ? "(" + std::to_string(count) + ")" : "");
    MailboxBadge->SetActive(count > 0);
}

void GameMenuFriends::OnFriends() {
    // Without a context the tap does nothing.
    if (auto* context = ServerFunctionalityContext::Instance()) context->OpenFriendsScreen();
}

void GameMenuFriends::OnMailbox() {
    if (auto* context = ServerFunctionalityContext::Instance()) context->OpenMailboxScreen();
}

void GameMenuFriends::OnChat() { engine::OpenLink(GameLinks::kChat); }

}  // namespace velmora::ui
