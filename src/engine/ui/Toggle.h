#pragma once

// A switch that each click turns on or off.

#include "engine/ui/Button.h"

namespace engine {

class Toggle : public Button {
public:
    void Fields(FieldList& f) {
        Button::Fields(f);
        f("IsOn", isOn);
        f("OnSprite", onSprite);
        f("OffSprite", offSprite);
        f("Mark", mark);
    }
    Event<bool> Changed;

    bool IsOn() const { return isOn; }
    void SetOn(bool on);

    void OnCreate() override;

private:
    void Turn() { SetOn(!isOn); }
    void ShowValue();

    bool isOn = false;
    std::shared_ptr<Sprite> onSprite, offSprite;
    Ref<Object> mark;  // seen only while it is on
};

}  // namespace engine
