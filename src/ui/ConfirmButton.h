#pragma once

// A button that acts at the second tap. The first one arms it: it grows, shows its confirmation text and
// moves onto a click catcher that covers the rest of the screen. A tap beside the button disarms it, and so
// does closing the screen.
//
//     if (!Confirm->Tap()) return;  // in the listener of its Clicked event
//     Buy();
//
// The click catcher belongs to the screen's template: "ConfirmLayer": { "ClickCatcher": "Curtain" } at its
// root.

#include "core/pools/Prefetchable.h"
#include "engine/ui/ScrollView.h"
#include "ui/HomePlace.h"
#include "ui/TutorialAwareButton.h"

namespace velmora {

class ConfirmLayer;

class ConfirmButton : public engine::Component {
public:
    using Needs = TutorialAwareButton;

    void Fields(engine::FieldList& f) { f(FIELDS(ConfirmButtonSprite, ConfirmScale, ConfirmText)); }
    /// True at the second tap, which also disarms the button.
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

    HomePlace home;  // set while the button is armed
    engine::Ref<engine::ScrollView> stoppedList;
};

class ConfirmLayer : public engine::Component, public IPoolingAware {
public:
    void Fields(engine::FieldList& f) { f.Required(FIELDS(ClickCatcher)); }
    void Arm(ConfirmButton& button);
    void DisarmButton();

    void OnCreate() override;
    void OnUpdate() override;
    void Reset() override {}
    void onObjectReleased(engine::Object&) override { DisarmButton(); }

private:
    void OnClickCatcher();

    engine::Ref<engine::Button> ClickCatcher;
    engine::Ref<ConfirmButton> armed;
    engine::vec2 armedOn{0};  // the size of the screen at that time
};

}  // namespace velmora
