#pragma once

// A menu that the player leaves by its close button, by a tap beside it or by the back key. While the
// tutorial blocks buttons, the menu closes only if the tutorial allows its CloseId, which is set in the
// template.

#include "ui/Dialog.h"

namespace velmora {

/// A part of a menu. When the player has what they came for, it raises the event, and the menu closes.
class MenuPanel : public engine::Component {
public:
    engine::Event<> Closed;
};

class MenuScreen : public ScreenOf<SimpleScreenConfig, Dialog> {
public:
    void Fields(engine::FieldList& f) {
        f.Required(FIELDS(ClickCatcher));
        f(FIELDS(CloseButton, CloseId));
    }
    void OnCreate() override;

protected:
    /// Closes the menu without asking the tutorial.
    void Close() { CallOnce(config->ClosedCallback); }

private:
    void OnBackKey() override { Leave(); }
    void Leave();

    engine::Ref<engine::Button> ClickCatcher, CloseButton;
    std::string CloseId;  // empty: the tutorial can't keep the menu open
};

}  // namespace velmora
