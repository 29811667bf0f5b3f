#pragma once

// Shows a closed chest, which the player opens with a tap. Its minerals then appear one card after the other;
// at the end, a list shows them all.

#include "core/ItemTypes.h"
#include "core/OrderedMap.h"
#include "screens/rewards/FadingFX.h"
#include "screens/rewards/ShownChest.h"
#include "ui/Dialog.h"

namespace velmora::ui {

using MineralCounts = OrderedMap<ConsumableItemType, int>;

class ChestRewardConfig : public ScreenConfig {
public:
    MineralCounts Rewards;  // a mineral with the count 0 has a card, too
    std::shared_ptr<engine::Template> Box;
    engine::Callback<> ClosedCallback;
};

class ChestRewardScreen : public ScreenOf<ChestRewardConfig>, public IPoolingAware {
public:
    void Fields(engine::FieldList& f) {
        f.Required(FIELDS(ClickCatcher, RenderImage, Content, ItemAnimation, SummaryOverlay));
        f(FIELDS(Hint));
    }
    void Init(const ScreenConfigPtr& given) override;

    void OnActivate() override { Listen<&ChestRewardScreen::OnTap>(ClickCatcher->Clicked); }
    void OnUpdate() override { waitForDestroyList.ReleaseEnded(); }
    void Reset() override { rewardIdx = 0; }
    void onObjectReleased(engine::Object&) override;

private:
    void OnTap();
    void OnBoxChanged(ChristmasBox3D::BoxState state);
    void ShowNextReward();
    bool ShowCard(ConsumableItemType mineral, int count);
    void OnCardChanged(LoopingFX& card);
    void ShowSummary();

    engine::Ref<engine::Button> ClickCatcher;
    engine::Ref<CameraImage> RenderImage;
    engine::Ref<engine::Object> Content, Hint;  // the hint goes when the chest opens
    std::shared_ptr<engine::Template> ItemAnimation, SummaryOverlay;

    ShownChest boxInstance;
    engine::Ref<LoopingFX> currentFX;
    FadingFX waitForDestroyList;
    size_t rewardIdx = 0;  // of the minerals, in their order
};

}  // namespace velmora::ui
