#pragma once

// A button that acts at the second tap. The first one arms it: it grows, says what it waits for and lies
// above a curtain over everything else. A tap on the curtain lays it back, and so does whatever closes the
// screen.
//
//     if (!Confirm->Tap()) return;  // wherever its click is heard
//     Buy();
//
// The curtain belongs to the screen: "ConfirmLayer": { "ClickCatcher": "Curtain" } at its root.

#include "core/pools/Prefetchable.h"
#include "engine/ui/ScrollView.h"
#include "ui/HomePlace.h"
#include "ui/TutorialAwareButton.h"

namespace velmora {

class ConfirmLayer;

class ConfirmButton : public engine::Component {
public:
    using Needs = TutorialAwareButton;

    void Fields(engine::FieldList& f) {
        f("ConfirmButtonSprite", ConfirmButtonSprite), f("ConfirmScale", ConfirmScale);
        f("ConfirmText", ConfirmText);
    }
    /// True at the second tap; then it isn't armed any more.
    bool Tap();
    bool IsArmed() const { return home.Parent() != nullptr; }
    engine::Event<TutorialAwareButton&>& Clicked() const { return Get<TutorialAwareButton>()->Clicked; }

private:
    friend class ConfirmLayer;
    void Rise(engine::Object& curtain);
    void LayBack();
    void SwapSprites();

    std::shared_ptr<engine::Sprite> ConfirmButtonSprite;
    engine::vec2 ConfirmScale{1.1f};
    engine::Ref<engine::Object> ConfirmText;

    HomePlace home;  // while it is armed
    engine::Ref<engine::ScrollView> stoppedList;
};

class ConfirmLayer : public engine::Component, public IPoolingAware {
public:
    void Fields(engine::FieldList& f) { f.Required("ClickCatcher", ClickCatcher); }
    void Arm(ConfirmButton& button);
    void Discard();

    void OnCreate() override;
    void Reset() override {}
    void onObjectReleased(engine::Object&) override { Discard(); }

private:
    engine::Ref<engine::Button> ClickCatcher;
    engine::Ref<ConfirmButton> armed;
};

}  // namespace velmora
