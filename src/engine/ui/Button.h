#pragma once

// A button is clicked when a finger is pressed on it and lifted there. It doesn't react while the component
// is switched off, or while it isn't interactable; then it also looks disabled.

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
    /// Raised when any button is clicked, for example to play the sound that all of them share.
    static Event<Button&>& AnyClicked();

    bool IsInteractable() const { return interactable; }
    void SetInteractable(bool on);
    /// Looks disabled, but can still be clicked: the tap tells the player what is missing.
    void LookDisabled(bool on);
    bool LooksDisabled() const { return looksDisabled || !interactable; }
    bool CanUse() const override { return interactable && TouchControl::CanUse(); }
    bool IsPressed() const { return fingers > 0; }
    /// Clicks the button from code.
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
