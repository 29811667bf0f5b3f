#pragma once

// A colour in the hangar's list. While it is locked, it shows the sector that unlocks it.

#include "core/pools/Prefetchable.h"
#include "engine/ui/Image.h"
#include "ui/LocalizableText.h"
#include "ui/TutorialAwareButton.h"

namespace velmora {
class ShipColorStyleConfig;
}

namespace velmora::ui {

class ShipColorEntryUI : public engine::Component {
public:
    void Fields(engine::FieldList& f) {
        f.Required(FIELDS(Image, Button, LockedGroup, LockedText, LockedBackground));
    }
    engine::Event<const ShipColorStyleConfig&> Clicked;
    void SetConfig(const ShipColorStyleConfig& color);
    const ShipColorStyleConfig* Config() const { return config; }
    bool IsLocked() const;
    /// The selected colour can't be tapped.
    void SetSelected(bool on) { Button->SetInteractable(!on); }

    void OnActivate() override { Listen<&ShipColorEntryUI::OnClicked>(Button->Clicked); }

private:
    void OnClicked() { Clicked(*config); }

    engine::Ref<engine::Image> Image;
    engine::Ref<TutorialAwareButton> Button;
    engine::Ref<engine::Object> LockedGroup;
    engine::Ref<LocalizableText> LockedText;
    std::shared_ptr<engine::Sprite> LockedBackground;

    const ShipColorStyleConfig* config = nullptr;  // from the configuration, which is never unloaded
};

}  // namespace velmora::ui
