#pragma once

// Asks before all of a mineral is refined, and shows how much is used up and what it becomes.

#include "core/ItemTypes.h"
#include "engine/ui/Image.h"
#include "ui/Dialog.h"
#include "ui/LocalizableText.h"

namespace velmora::ui {

class ResourceConverterConfirmConfig : public ScreenConfig {
public:
    ConsumableItemType SourceType{}, DestinationType{};
    int SourceCount = 0, DestinationCount = 0;
    engine::Callback<bool> ClosedCallback;  // true: refine them
};

class ResourceConverterConfirmOverlay : public ScreenOf<ResourceConverterConfirmConfig, Dialog> {
public:
    void Fields(engine::FieldList& f) {
        f.Required(FIELDS(ClickCatcher, SourceImage, SourceCount, DestinationImage, DestinationCount,
                          YesButton, NoButton));
    }
    void OnCreate() override;
    void Show(bool firstTime) override;

private:
    void OnBackKey() override { No(); }
    void Yes() { CallOnce(config->ClosedCallback, true); }
    void No() { CallOnce(config->ClosedCallback, false); }

    engine::Ref<engine::Button> ClickCatcher;
    engine::Ref<engine::Image> SourceImage, DestinationImage;
    engine::Ref<LocalizableText> SourceCount, DestinationCount;
    engine::Ref<TutorialAwareButton> YesButton, NoButton;
};

}  // namespace velmora::ui
