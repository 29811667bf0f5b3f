/*
 * Turns taps on the entry's buttons into events that carry the entry itself, so one listener can
 * serve a whole list. SetMode picks the visible buttons and restarts the time that Forward
 * measures. The panels add their listeners each time they take an entry, since its release clears
 * them; the links from the buttons, made in OnCreate, stay.
 */
#include "screens/friends/FriendEntryUI.h"

#include "core/Phase.h"
#include "engine/ui/Interface.h"
#include "online/friends/FriendsManager.h"

namespace velmora::ui {

REGISTER_COMPONENT(FriendEntryUI, Phase::Interface);

void FriendEntryUI::OnCreate() {
    Forward(AddButton, AddClicked);
    Forward(RemoveButton, RemoveClicked);
    Forward(AccepButton, AcceptClicked);
    Forward(DenyButton, DenyClicked);
    Forward(GiftButton, GiftClicked);
}

void FriendEntryUI::Forward(const engine::Ref<TutorialAwareButton>& button,
                            engine::Event<FriendEntryUI&>& event) {
    button->Clicked.Add(this, [this, &event] {
        // The list may just have moved up: a quick tap is meant for the entry that was here before.
        if (shown.Elapsed().Seconds() >= engine::Interface::kDoubleTap) event(*this);
    });
}

void FriendEntryUI::onObjectReleased(engine::Object&) {
    for (auto* event : {&AddClicked, &RemoveClicked, &AcceptClicked, &DenyClicked, &GiftClicked})
        event->Clear();
    Card().DataUpdated.Clear();
}

void FriendEntryUI::SetMode(Mode next) {
    mode = next;
    shown = engine::Instant::Now();
    AddButton->Owner().SetActive(mode == Mode::Invite);
    GiftButton->Owner().SetActive(mode == Mode::Friend);
    // One button serves two cases, ending a friendship and withdrawing an invitation; the listener
    // has to tell them apart.
    RemoveButton->Owner().SetActive(mode == Mode::FriendDelete || mode == Mode::OutgoingInvite);
    AccepButton->Owner().SetActive(mode == Mode::IncomingInvite);
    DenyButton->Owner().SetActive(mode == Mode::IncomingInvite);
}

void FriendEntryUI::OnUpdate() {
    // Asked again at each update, so a sent gift disables the button without a redraw of the list.
    if (mode == Mode::Friend) GiftButton->SetInteractable(FriendsManager::CanSendGift(UserId()));
}

}  // namespace velmora::ui
