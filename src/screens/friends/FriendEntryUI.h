#pragma once

// A player in one of the lists of the friends screen, with the buttons for what can be done there.

#include "core/pools/Prefetchable.h"
#include "engine/Instant.h"
#include "screens/friends/PlayerCardUI.h"
#include "ui/TutorialAwareButton.h"

namespace velmora::ui {

class FriendEntryUI : public engine::Component, public IPoolingAware {
public:
    using Needs = PlayerCardUI;
    enum class Mode { Invite, Friend, FriendDelete, IncomingInvite, OutgoingInvite };

    void Fields(engine::FieldList& f) {
        f.Required(FIELDS(AddButton, RemoveButton, AccepButton, DenyButton, GiftButton));
    }

    /// All listeners are removed when the entry returns to its pool.
    engine::Event<FriendEntryUI&> AddClicked, RemoveClicked, AcceptClicked, DenyClicked, GiftClicked;

    PlayerCardUI& Card() const { return *Get<PlayerCardUI>(); }
    const std::string& UserId() const { return Card().UserId(); }
    void SetMode(Mode mode);
    engine::vec3 GiftButtonPosition() const { return GiftButton->Owner().Position(); }

    void OnCreate() override;
    void OnUpdate() override;
    void Reset() override {}
    void onObjectReleased(engine::Object& released) override;

private:
    void Forward(const engine::Ref<TutorialAwareButton>& button, engine::Event<FriendEntryUI&>& event);

    engine::Ref<TutorialAwareButton> AddButton, RemoveButton, AccepButton, DenyButton, GiftButton;
    Mode mode = Mode::Invite;
    engine::Instant shown;
};

}  // namespace velmora::ui
