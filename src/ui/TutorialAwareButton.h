#pragma once

// A button that the tutorial can block: Clicked is raised only for taps that the tutorial allows.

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
