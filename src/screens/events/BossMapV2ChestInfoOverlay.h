#pragma once

// A treasure on the map of an event. At the player's current stop, a tap opens it and unlocks the next stop.

#include "core/config/events/EventConfig.h"
#include "screens/events/BossMapV2EntryUI.h"
#include "screens/rewards/ShownChest.h"
#include "ui/Dialog.h"
#include "ui/PremiumRewardConfig.h"

namespace velmora::ui {

class BossMapV2ChestInfoConfig : public ScreenConfig {
public:
    std::shared_ptr<velmora::EventConfig> EventConfig = std::make_shared<velmora::EventConfig>();
    int EventProgress = 1;
    int Idx = 0;  // its stop on the map
    BossMapV2EntryUI::States State{};
    engine::Callback<bool> ClosedCallback;  // true: it was opened
};

class BossMapV2ChestInfoOverlay : public ScreenOf<BossMapV2ChestInfoConfig, Dialog> {
public:
    void Fields(engine::FieldList& f) {
        f.Required(
            FIELDS(ClickCatcher, TakeButton, NotEnoughKeys, RenderImage, Box3dObject, TapMeText, LockedText));
    }
    void Init(const ScreenConfigPtr& given) override;
    void OnCreate() override;
    void onObjectReleased(engine::Object& released) override;

private:
    void OnBackKey() override { Leave(); }
    void Leave();
    void updateUI();
    void onTakeButton();
    void OnBoxChanged(ChristmasBox3D::BoxState state);

    engine::Ref<engine::Button> ClickCatcher;
    engine::Ref<TutorialAwareButton> TakeButton;
    engine::Ref<Highlight> NotEnoughKeys;  // flashes when the player hasn't reached the treasure yet
    engine::Ref<CameraImage> RenderImage;
    std::shared_ptr<engine::Template> Box3dObject;
    LocalizableTextProperty TapMeText, LockedText;

    ShownChest boxInstance;
    std::shared_ptr<PremiumRewardConfig> rewardFxConfig;  // set only while the treasure opens
};

}  // namespace velmora::ui
