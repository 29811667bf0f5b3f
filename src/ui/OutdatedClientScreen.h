#pragma once

// There is a newer version of the game. Opened without a config it can't be closed: the player's data come
// from the newer version, and this one can't read them.

#include "ui/Dialog.h"

namespace velmora {

class OutdatedClientScreen : public Dialog {
public:
    class Config : public SimpleScreenConfig {
    public:
        std::string Version;
        std::string URL;  // empty: the store's page
    };

    void Fields(engine::FieldList& f) {
        f.Required("UpdateButton", UpdateButton);
        f("ClickCatcher", ClickCatcher);
    }
    void OnCreate() override;
    void Init(const ScreenConfigPtr& opened) override { config = std::dynamic_pointer_cast<Config>(opened); }

    engine::Ref<engine::Button> UpdateButton, ClickCatcher;

private:
    void OnBackKey() override { Close(); }
    void Close();
    void Update();

    std::shared_ptr<Config> config;
};

}  // namespace velmora
