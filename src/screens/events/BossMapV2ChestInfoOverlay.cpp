/*
 * Drives the dialog of one treasure on the map, from the tap to the rewards. Init puts up the box
 * and subscribes to its state changes, and updateUI fits it to the stop's state. A successful tap
 * books the rewards first and then starts the opening; OnBoxChanged picks them up once the box is
 * open and reports true to the map. rewardFxConfig connects these steps and keeps Leave from
 * closing the dialog in between.
 */
#include "screens/events/BossMapV2ChestInfoOverlay.h"

#include "rules/EventRewards.h"
#include "ui/ShopOpener.h"

using engine::Callback;

namespace velmora::ui {

REGISTER_COMPONENT(BossMapV2ChestInfoOverlay);

void BossMapV2ChestInfoOverlay::OnCreate() {
    WhenTapped<&BossMapV2ChestInfoOverlay::Leave>(ClickCatcher, this);
    WhenTapped<&BossMapV2ChestInfoOverlay::onTakeButton>(TakeButton, this);
}

void BossMapV2ChestInfoOverlay::Init(const ScreenConfigPtr& given) {
    ScreenOf::Init(given);
    rewardFxConfig = nullptr;
    // Without a box there is nothing to listen to or to label, and the dialog stays without one.
    if (!boxInstance.Show(Box3dObject, *RenderImage)) return;
    Listen<&BossMapV2ChestInfoOverlay::OnBoxChanged>(boxInstance->StateChanged);
    updateUI();
}

void BossMapV2ChestInfoOverlay::onObjectReleased(engine::Object& released) {
    Dialog::onObjectReleased(released);
    boxInstance.Release();
}

void BossMapV2ChestInfoOverlay::updateUI() {
    using enum BossMapV2EntryUI::States;
    switch (config->State) {
        case Current:
            boxInstance->SetPrice(TapMeText.LocalizedText());
            return boxInstance->MarkUnlocked();
        case Uncompleted:
            return boxInstance->SetPrice(LockedText.LocalizedText());
        case Completed:
            boxInstance->SetPrice("");
            return boxInstance->SetOpen();
    }
}

/// Does nothing while the treasure opens: its rewards are already booked, but not yet shown.
void BossMapV2ChestInfoOverlay::Leave() {
    if (!rewardFxConfig) CallOnce(config->ClosedCallback, false);
}

void BossMapV2ChestInfoOverlay::onTakeButton() {
    using enum BossMapV2EntryUI::States;
    // Ignores further taps while the box wobbles or opens, so the rewards can't be requested
    // twice.
    if (!boxInstance.Is(ChristmasBox3D::BoxState::Closed)) return;
    if (config->State == Uncompleted) {
        boxInstance->Wobble();
        NotEnoughKeys->Pulse({});
    } else if (config->State == Current) {
        const auto rewards = EventRewards::OpenTreasure(*config->EventConfig);
        if (!rewards) return;
        // Must be set before Open, since OnBoxChanged shows rewards only if it finds them here.
        rewardFxConfig =
            std::make_shared<PremiumRewardConfig>(*rewards, PremiumRewardConfig::IntroType::GenericReward);
        boxInstance->SetPrice("");
        boxInstance->Open();
    }
}

void BossMapV2ChestInfoOverlay::OnBoxChanged(ChristmasBox3D::BoxState state) {
    if (state == ChristmasBox3D::BoxState::Closed) return updateUI();  // it has stopped wobbling
    // A treasure completed earlier is also shown open, but has no rewards waiting.
    if (state != ChristmasBox3D::BoxState::Opened || !rewardFxConfig) return;
    ShopOpener::ShowRewards(rewardFxConfig,
                            Callback<>::Do(this, [this] { CallOnce(config->ClosedCallback, true); }));
}

}  // namespace velmora::ui
