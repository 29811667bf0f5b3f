#pragma once

// Makes the ship fire missiles by itself for a while, and counts down the time that is left.

#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "ui/Highlight.h"
#include "ui/TutorialAwareButton.h"

namespace velmora::ui {

class MissileBlastButton : public engine::Component {
public:
    void Fields(engine::FieldList& f) {
        f.Required(FIELDS(Button, Fill, Label, CountdownText));
        f(FIELDS(Highlight, Cooldown));
    }
    void OnActivate() override { Listen<&MissileBlastButton::OnClicked>(Button->Clicked); }
    void OnUpdate() override;

private:
    void OnClicked();

    engine::Ref<TutorialAwareButton> Button;
    engine::Ref<engine::Image> Fill;  // how far the blast has run
    engine::Ref<engine::Text> Label, CountdownText;
    engine::Ref<velmora::Highlight> Highlight;
    float Cooldown = 10;  // seconds of a blast without boosts
};

}  // namespace velmora::ui
