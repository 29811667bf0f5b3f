#pragma once

// A button whose feature the player may not have yet: grey until then. A badge calls for attention.

#include <optional>
#include <vector>

#include "engine/ui/Image.h"
#include "ui/TutorialAwareButton.h"

namespace velmora::ui {

class TopHudButton : public engine::Component {
public:
    void Fields(engine::FieldList& f) {
        f.Required(FIELDS(Button, ButtonImage, IconImage));
        f(FIELDS(DefaultButtonImage, DefaultIconImage, GreyButtonImage, GreyIconImage, BadgeUI, ExtraUI));
    }

    bool IsActive() const { return state.value_or(false); }
    void SetState(bool active);
    void SetBadge(bool shown);

    engine::Ref<TutorialAwareButton> Button;

private:
    void Redraw();

    engine::Ref<engine::Image> ButtonImage, IconImage;
    std::shared_ptr<engine::Sprite> DefaultButtonImage, DefaultIconImage, GreyButtonImage, GreyIconImage;
    engine::Ref<engine::Object> BadgeUI;
    std::vector<engine::Ref<engine::Object>> ExtraUI;  // visible only when the feature is unlocked

    std::optional<bool> state;  // none until it is set for the first time
    bool badge = false;
};

}  // namespace velmora::ui
