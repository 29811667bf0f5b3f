#pragma once

// What the player is asked about personal data: the consent before the game starts, the notice that it can't
// start without it, and whether the account shall really be deleted.

#include <string>

#include "screens/YesNoScreen.h"

namespace velmora::ui {

class DSGVOScreen : public Dialog {
public:
    enum class DSVGOChoice : int32_t { Denied, Accepted, CloseGame };

    class Config : public ScreenConfig {
    public:
        engine::Callback<DSVGOChoice> ClosedCallback;
    };

    void Fields(engine::FieldList& f) {
        f.Required("PolicyButton", PolicyButton);
        f.Required("AcceptButton", AcceptButton);
        f.Required("DenyButton", DenyButton);
        f.Required("PolicyLinkDE", PolicyLinkDE);
        f.Required("PolicyLinkEN", PolicyLinkEN);
    }
    void Init(const ScreenConfigPtr& given) override { config = std::dynamic_pointer_cast<Config>(given); }
    void OnCreate() override;

private:
    void OnBackKey() override { Answer(DSVGOChoice::CloseGame); }
    void OnAccept() { Answer(DSVGOChoice::Accepted); }
    void OnDeny() { Answer(DSVGOChoice::Denied); }
    void OnPolicy();
    void Answer(DSVGOChoice choice);

    engine::Ref<engine::Button> PolicyButton, AcceptButton, DenyButton;
    std::string PolicyLinkDE, PolicyLinkEN;
    std::shared_ptr<Config> config;
};

class DSGVODeclinedScreen : public Dialog {
public:
    using Config = SimpleScreenConfig;

    void Fields(engine::FieldList& f) {
        f.Required("ClickCatcher", ClickCatcher);
        f.Required("BackButton", BackButton);
    }
    void Init(const ScreenConfigPtr& given) override { config = std::dynamic_pointer_cast<Config>(given); }
    void OnCreate() override;

private:
    void OnBackKey() override;

    engine::Ref<engine::Button> ClickCatcher, BackButton;
    std::shared_ptr<Config> config;
};

class ConfirmDeleteAccountScreen : public YesNoScreen {
public:
    class Config : public ScreenConfig {
    public:
        engine::Callback<bool> CloseCallback;  // true: delete it
    };

    void Init(const ScreenConfigPtr& given) override { config = std::dynamic_pointer_cast<Config>(given); }

private:
    void Answer(bool yes) override {
        if (config) config->CloseCallback(yes);
    }

    std::shared_ptr<Config> config;
};

}  // namespace velmora::ui
