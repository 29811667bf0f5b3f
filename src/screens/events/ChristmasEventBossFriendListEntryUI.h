#pragma once

// A friend whose ship the player can use in an event's fight. Each ship can be used once a day; afterwards
// the entry shows how long it is until midnight.

#include "core/pools/Prefetchable.h"
#include "screens/friends/PlayerCardUI.h"
#include "ui/TutorialAwareButton.h"

namespace velmora::ui {

class ChristmasEventBossFriendListEntryUI : public engine::Component {
public:
    using Needs = PlayerCardUI;

    void Fields(engine::FieldList& f) {
        f.Required(FIELDS(Frame, AvailableFrame, BlockedFrame, Rest, Button, Highlight));
    }
    /// Raised with the friend's user id.
    engine::Event<std::string> Clicked;

    const std::string& UserId() const { return Get<PlayerCardUI>()->UserId(); }
    void SetUserId(const std::string& id);
    void SetSelected(bool on) { Highlight->SetActive(on); }

    void OnActivate() override { Listen<&ChristmasEventBossFriendListEntryUI::OnTap>(Button->Clicked); }
    void OnUpdate() override;

private:
    bool IsBlocked() const;
    void OnTap();

    engine::Ref<engine::Image> Frame;
    std::shared_ptr<engine::Sprite> AvailableFrame, BlockedFrame;
    engine::Ref<LocalizableText> Rest;  // time until the ship can be used again
    engine::Ref<TutorialAwareButton> Button;
    engine::Ref<engine::Object> Highlight;
};

}  // namespace velmora::ui
