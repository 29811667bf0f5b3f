#pragma once

// What the player is asked about personal data: the consent before the game starts, and the notice that the
// game can't start without this consent.

#include <string>

#include "ui/Dialog.h"

namespace velmora::ui {

enum class DSVGOChoice : int32_t { Denied, Accepted, CloseGame };

class DSGVOConfig : public ScreenConfig {
public:
    engine::Callback<DSVGOChoice> ClosedCallback;
};

class DSGVOScreen : public ScreenOf<DSGVOConfig, Dialog> {
public:
    using DSVGOChoice = ui::DSVGOChoice;

    void Fields(engine::FieldList& f) { f.Required(FIELDS(PolicyButton, AcceptButton, DenyButton)); }
    void OnCreate() override;

private:
    void OnBackKey() override { Answer(DSVGOChoice::CloseGame); }
    void OnAccept() { Answer(DSVGOChoice::Accepted); }
    void OnDeny() { Answer(DSVGOChoice::Denied); }
    void OnPolicy();
    void Answer(DSVGOChoice choice);

    engine::Ref<engine::Button> PolicyButton, AcceptButton, DenyButton;
};

class DSGVODeclinedScreen : public ScreenOf<SimpleScreenConfig, Dialog> {
public:
    void Fields(engine::FieldList& f) { f.Required(FIELDS(ClickCatcher, BackButton)); }
    void OnCreate() override;

private:
    void OnBackKey() override;

    engine::Ref<engine::Button> ClickCatcher, BackButton;
};

}  // namespace velmora::ui
