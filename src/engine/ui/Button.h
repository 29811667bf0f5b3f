#pragma once

// A button is clicked by a finger that comes down on it and leaves it there. Two things keep it from
// answering: the component can be switched off, and it can be made not interactable, which shows.

#include "engine/Callback.h"
#include "engine/ui/Image.h"
#include "engine/ui/TouchControl.h"

namespace engine {

class Button : public TouchControl {
public:
    void Fields(FieldList& f) {
        f("Interactable", interactable);
        f("PressedSprite", pressedSprite);
        f("DisabledSprite", disabledSprite);
        f("PressedScale", pressedScale);
    }
    Event<> Clicked;
    /// Any button was clicked: the place for the one sound they share.
    static Event<Button&>& AnyClicked();

    bool IsInteractable() const { return interactable; }
    void SetInteractable(bool on);
    /// Looks as if it couldn't be used, and still answers: a tap tells what is missing.
    void LookDisabled(bool on);
    bool LooksDisabled() const { return looksDisabled || !interactable; }
    bool CanUse() const override { return interactable && TouchControl::CanUse(); }
    bool IsPressed() const { return fingers > 0; }
    /// What a finger does, without one.
    void Click();

    void OnCreate() override;
    void OnUpdate() override;
    void OnDeactivate() override;
    void OnPress(vec2 pixel) override;
    void OnRelease(vec2 pixel, bool isClick) override;

private:
    void ShowState();

    bool interactable = true;
    bool looksDisabled = false;
    std::shared_ptr<Sprite> pressedSprite, disabledSprite;
    float pressedScale = 0.94f;
    int fingers = 0;
    float scale = 1, scaleSpeed = 0;
};

}  // namespace engine
