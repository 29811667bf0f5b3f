#pragma once

// A friend whose ship could fly in an event's fight. Each does so once a day; until midnight the row says how
// long the ship still rests.

#include "core/pools/Prefetchable.h"
#include "screens/friends/PlayerCardUI.h"
#include "ui/TutorialAwareButton.h"

namespace velmora::ui {

class ChristmasEventBossFriendListEntryUI : public engine::Component {
public:
    using Needs = PlayerCardUI;

    void Fields(engine::FieldList& f) {
        f.Required("Frame", Frame), f.Required("AvailableFrame", AvailableFrame);
        f.Required("BlockedFrame", BlockedFrame), f.Required("Rest", Rest);
        f.Required("Button", Button), f.Required("Highlight", Highlight);
    }
    /// For the screen that shows it.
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
    engine::Ref<LocalizableText> Rest;  // until the ship flies again
    engine::Ref<TutorialAwareButton> Button;
    engine::Ref<engine::Object> Highlight;
};

}  // namespace velmora::ui
