#pragma once

// Before a fight against an event's boss: whose ship flies?

#include "core/config/events/EventConfig.h"
#include "ui/Dialog.h"

namespace velmora::ui {

/// `ChristmasEventBossFriendListScreen::Config`
class ChristmasEventBossFriendListConfig : public ScreenConfig {
public:
    std::shared_ptr<velmora::EventConfig> EventConfig;
    engine::Callback<> ClosedCallback;
};

class ChristmasEventBossFriendListScreen : public ScreenOf<ChristmasEventBossFriendListConfig, Dialog> {
public:
    void Fields(engine::FieldList& f) {
        f.Required("ClickCatcher", ClickCatcher), f("CloseButton", CloseButton);
        f.Required("AttackButton", AttackButton), f.Required("PlayerName", PlayerName);
        f.Required("PlayerSector", PlayerSector), f.Required("PlayerPower", PlayerPower);
    }
    void Show(bool firstTime) override;
    void OnCreate() override;

private:
    void OnBackKey() override { Close(); }
    void Close() { CallOnce(config->ClosedCallback); }
    void onAttackButton();

    engine::Ref<engine::Button> ClickCatcher, CloseButton;
    engine::Ref<TutorialAwareButton> AttackButton;
    engine::Ref<engine::Text> PlayerName, PlayerSector, PlayerPower;
};

}  // namespace velmora::ui
