#pragma once

// Every button of the game. A tap reaches the screen only when the tutorial lets it through.

#include "engine/ui/Button.h"
#include "ui/TutorialAwareUI.h"

namespace velmora {

class TutorialAwareButton : public TutorialAwareUI {
public:
    using Needs = engine::Button;

    engine::Button& Button() const { return *Get<engine::Button>(); }
    void SetInteractable(bool on) { Button().SetInteractable(on); }

    engine::Event<TutorialAwareButton&> Clicked;

    void OnCreate() override;

private:
    void OnClick();
};

}  // namespace velmora
