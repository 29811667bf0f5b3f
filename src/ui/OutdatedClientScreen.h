#pragma once

// Tells the player that there is a newer version of the game. Opened without a config it can't be closed: the
// player's data come from the newer version, and this one can't read them.

#include "ui/Dialog.h"

namespace velmora {

class OutdatedClientConfig : public SimpleScreenConfig {
public:
    std::string Version;
    std::string URL;  // empty: the store's page
};

class OutdatedClientScreen : public ScreenOf<OutdatedClientConfig, Dialog> {
public:
    void Fields(engine::FieldList& f) {
        f.Required(FIELDS(UpdateButton));
        f(FIELDS(ClickCatcher));
    }
    void OnCreate() override;

    engine::Ref<engine::Button> UpdateButton, ClickCatcher;

private:
    void OnBackKey() override { Close(); }
    void Close();
    void Update();
};

}  // namespace velmora
