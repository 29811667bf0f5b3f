#pragma once

// Refines minerals: many pieces of dust become a shard, and many shards a core.

#include <vector>

#include "core/ItemTypes.h"
#include "engine/animation/Animation.h"
#include "screens/research/ResourceConverterConfirmOverlay.h"
#include "ui/MenuScreen.h"
#include "ui/OpenScreen.h"

namespace velmora::ui {

/// A mineral, and how much of it there is.
class ResourceConverterMineralUI : public engine::Component {
public:
    void Fields(engine::FieldList& f) {
        f.Required("Type", Type), f.Required("Image", Image), f.Required("NameLabel", NameLabel);
        f.Required("CountLabel", CountLabel), f.Required("MineralButton", MineralButton);
    }
    engine::Event<ConsumableItemType> Clicked;
    void Refresh();

    void OnActivate() override;

private:
    void OnClicked() { Clicked(Type); }

    ConsumableItemType Type{};
    engine::Ref<engine::Image> Image;
    engine::Ref<engine::Text> NameLabel, CountLabel;
    engine::Ref<TutorialAwareButton> MineralButton;
};

class ResourceConverterScreen : public MenuScreen {
public:
    void Fields(engine::FieldList& f) {
        MenuScreen::Fields(f);
        f.Required("Minerals", Minerals), f.Required("Story", Story), f("ConvertFactor", ConvertFactor);
        f.Required("CombineOneButton", CombineOneButton), f.Required("CombineAllButton", CombineAllButton);
        f.Required("ConfirmOverlay", ConfirmOverlay), f.Required("AnimationComp", AnimationComp);
        f.Required("SourceMineral", SourceMineral), f.Required("DestinationMineral", DestinationMineral);
    }
    void Show(bool firstTime) override;
    void OnCreate() override;
    void OnUpdate() override;

private:
    void OnMineralClicked(ConsumableItemType mineral);
    void SetSourceMineral(ConsumableItemType mineral);
    void Refresh();
    void OnCombineOneButton() { Convert(1); }
    void OnCombineAllButton();
    void Convert(int results);
    int MostResults() const;

    std::vector<engine::Ref<ResourceConverterMineralUI>> Minerals;
    engine::Ref<LocalizableText> Story;
    int ConvertFactor = 15;
    engine::Ref<TutorialAwareButton> CombineOneButton, CombineAllButton;
    ScreenReference<ResourceConverterConfirmConfig> ConfirmOverlay;
    engine::Ref<engine::Animation> AnimationComp;  // until it ends, nothing else is refined
    engine::Ref<engine::Image> SourceMineral, DestinationMineral;

    ConsumableItemType source = ConsumableItemType::None;
    bool isConverting = false;
};

}  // namespace velmora::ui
