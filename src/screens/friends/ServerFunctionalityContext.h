#pragma once

// Opens the friends screen and the mailbox, whose content comes from the backend. While it is loading, an
// overlay is shown that the player can cancel.

#include "core/scene/OnlyOne.h"
#include "screens/friends/PleaseWaitOverlays.h"
#include "ui/OpenScreen.h"

namespace velmora::ui {

class ServerFunctionalityContext : public OnlyOne<ServerFunctionalityContext, engine::Component, OnlineData> {
public:
    void Fields(engine::FieldList& f) {
        f.Required(FIELDS(FriendsScreen, FriendsLoadingOverlay, MailboxScreen, MailboxLoadingOverlay));
    }

    void OpenFriendsScreen();
    void OpenMailboxScreen();

    bool IsConnected() const override;
    bool FriendsLoaded() const override;
    bool MailboxLoaded() const override;

    void OnCreate() override { TakeOver(); }

private:
    using Screen = ScreenReference<SimpleScreenConfig>;
    using Overlay = ScreenReference<PleaseWaitConfig>;

    void OpenWhenLoaded(bool isLoaded, const Screen& screen, const Overlay& overlay);

    Screen FriendsScreen, MailboxScreen;
    Overlay FriendsLoadingOverlay, MailboxLoadingOverlay;
};

}  // namespace velmora::ui
