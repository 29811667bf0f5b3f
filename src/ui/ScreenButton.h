#pragma once

// Opens an overlay above the screen that contains the button.

#include "ui/OpenScreen.h"
#include "ui/TutorialAwareButton.h"

namespace velmora {

class ScreenButton : public engine::Component {
public:
    void Fields(engine::FieldList& f) { f.Required(FIELDS(Button, Overlay)); }
    void OnCreate() override;

    engine::Ref<TutorialAwareButton> Button;
    ScreenReference<SimpleScreenConfig> Overlay;

private:
    void OnClicked();
};

}  // namespace velmora
