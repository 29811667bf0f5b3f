#pragma once

// A part in the hangar's list: what each of its six tiers does, and how many fragments the next one needs.

#include <vector>

#include "engine/ui/Image.h"
#include "ui/ProgressBarWithText.h"
#include "ui/TutorialAwareButton.h"

namespace velmora {
class ShipPartConfig;
}

namespace velmora::ui {

/// What one tier does.
class ShipPartEntryModifierUI : public engine::Component {
public:
    void Fields(engine::FieldList& f) {
        f.Required(FIELDS(FilledStar, Text));
        f(FIELDS(TutorialUI));
    }
    void SetUnlocked(bool on) { FilledStar->SetActive(on); }
    void SetText(const std::string& text) { Text->SetText(text); }
    void SetTutorialId(const std::string& id) {
        if (TutorialUI) TutorialUI->SetTutorialId(id);
    }

private:
    engine::Ref<engine::Object> FilledStar;
    engine::Ref<engine::Text> Text;
    engine::Ref<TutorialAwareUI> TutorialUI;
};

class ShipPartEntryUI : public engine::Component {
public:
    void Fields(engine::FieldList& f) {
        f.Required(FIELDS(Image, Name, Rarity, NewBadge, SelectedMarker, UnlockText, LevelupText, LockedGroup,
                          Progress, Button, Modifiers));
        f(FIELDS(UnlockedGroup));
    }
    engine::Event<const ShipPartConfig&> Clicked;
    void SetConfig(const ShipPartConfig& part);
    const ShipPartConfig* Config() const { return config; }
    void SetSelected(bool on);
    void UpdateNewBadge();

    void OnActivate() override { Listen<&ShipPartEntryUI::OnClicked>(Button->Clicked); }

private:
    void SetTutorialIds();
    void ShowIcon();
    void ShowTiers();
    /// `tier` is the highest one that the player has reached, -1 for none.
    void ShowProgress(int tier, int fragments);
    void OnClicked() { Clicked(*config); }

    engine::Ref<engine::Image> Image;
    engine::Ref<engine::Text> Name, Rarity;
    engine::Ref<engine::Object> NewBadge, SelectedMarker, UnlockText, LevelupText, LockedGroup, UnlockedGroup;
    engine::Ref<ProgressBarWithText> Progress;
    engine::Ref<TutorialAwareButton> Button;
    std::vector<engine::Ref<ShipPartEntryModifierUI>> Modifiers;  // by tier

    const ShipPartConfig* config = nullptr;  // from the configuration, which is never unloaded
};

}  // namespace velmora::ui
