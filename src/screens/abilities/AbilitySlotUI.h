#pragma once

// One of the ship's slots as the screens show it: the ability in it, and whether that one is busy.

#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "ui/Highlight.h"
#include "ui/TutorialAwareButton.h"

namespace velmora {
class PlayerShipAbilityConfig;
}

namespace velmora::ui {

class AbilitySlotUI : public engine::Component {
public:
    void Fields(engine::FieldList& f) {
        f.Required(FIELDS(Image, Label, EmptyImage, CooldownDisplay));
        f(FIELDS(Highlight, HighlightImage));
    }
    /// Shows what is in that slot now.
    void ShowSlot(int newSlot);
    void Pulse() {
        if (Highlight) Highlight->SetHighlight(true);
    }
    /// An ability that is active or cooling down can't be taken out of its slot.
    bool IsBusy() const;

    void OnUpdate() override;

protected:
    int slot = 0;

private:
    engine::Ref<engine::Image> Image, HighlightImage;
    engine::Ref<engine::Text> Label;
    std::shared_ptr<engine::Sprite> EmptyImage;
    engine::Ref<engine::Object> CooldownDisplay;
    engine::Ref<velmora::Highlight> Highlight;
};

/// A slot in the list of abilities, for display only.
class AbilitySelectionUI : public AbilitySlotUI {};

/// A slot that the player can choose with a tap. If its ability is busy, it only pulses.
class SelectSlotUI : public AbilitySlotUI {
public:
    void Fields(engine::FieldList& f) {
        AbilitySlotUI::Fields(f);
        f.Required(FIELDS(Button));
    }
    engine::Event<int> Clicked;
    void OnActivate() override { Listen<&SelectSlotUI::OnClicked>(Button->Clicked); }

private:
    void OnClicked() { IsBusy() ? Pulse() : Clicked(slot); }

    engine::Ref<TutorialAwareButton> Button;
};

}  // namespace velmora::ui
