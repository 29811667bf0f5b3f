/*
 * Declares the refinery's screen and the tile that it shows for each mineral. A tile passes a tap
 * on as its Type, and the screen turns that into `source`, from which the rest of the display is
 * derived. Both combine buttons lead to Convert, which changes the wallet.
 */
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
        f.Required(FIELDS(Type, Image, NameLabel, CountLabel, MineralButton));
    }
    // Carries the tile's Type, so that one handler can serve the whole list of tiles.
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
        f.Required(FIELDS(Minerals, Story, CombineOneButton, CombineAllButton, ConfirmOverlay, AnimationComp,
                          SourceMineral, DestinationMineral));
        f(FIELDS(ConvertFactor));
    }
    void Show(bool firstTime) override;
    void OnCreate() override;
    void OnUpdate() override;

private:
    void OnMineralClicked(ConsumableItemType mineral);
    void SetSourceMineral(ConsumableItemType mineral);
    void Refresh();
    // Refines a single result at once, without the question that the other button asks.
    void OnCombineOneButton() { Convert(1); }
    void OnCombineAllButton();
    void Convert(int results);
    // The number of whole results that the wallet allows, 0 while no source is chosen.
    int MostResults() const;

    std::vector<engine::Ref<ResourceConverterMineralUI>> Minerals;
    engine::Ref<LocalizableText> Story;
    // Pieces used up for one result. MostResults divides by it, so it must not be 0.
    int ConvertFactor = 15;
    engine::Ref<TutorialAwareButton> CombineOneButton, CombineAllButton;
    ScreenReference<ResourceConverterConfirmConfig> ConfirmOverlay;
    engine::Ref<engine::Animation> AnimationComp;  // until it ends, nothing else is refined
    engine::Ref<engine::Image> SourceMineral, DestinationMineral;

    ConsumableItemType source = ConsumableItemType::None;
    // Set by Convert once the transaction is booked; cleared by OnUpdate after the animation, or
    // by Show.
    bool isConverting = false;
};

}  // namespace velmora::ui
