#pragma once

// Shows a longer text as it is.

#include "engine/ui/Text.h"
#include "ui/Dialog.h"

namespace velmora {

class LogScreenUI : public Dialog {
public:
    class Config : public SimpleScreenConfig {
    public:
        std::string Text;
    };

    void Fields(engine::FieldList& f) {
        f.Required("ClickCatcher", ClickCatcher);
        f.Required("Text", Text);
    }
    void OnCreate() override { Listen<&LogScreenUI::Close>(ClickCatcher, this); }
    void Init(const ScreenConfigPtr& opened) override;

    engine::Ref<engine::Button> ClickCatcher;
    engine::Ref<engine::Text> Text;

private:
    void OnBackKey() override { Close(); }
    void Close();

    std::shared_ptr<Config> config;
};

}  // namespace velmora
