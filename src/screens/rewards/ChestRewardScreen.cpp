/*
 * Leads from a closed chest to the final list. Init shows the box and listens to it; a tap opens
 * it, and its state Opened brings the first card. From then on the cards drive the sequence: one
 * that reports Ended makes OnCardChanged call ShowNextReward, until no mineral is left and
 * ShowSummary takes over. rewardIdx keeps the position, and is put back by Reset, not by Init.
 */
#include "screens/rewards/ChestRewardScreen.h"

#include <utility>

#include "core/Minerals.h"
#include "core/Phase.h"
#include "core/config/items/ItemConfig.h"
#include "rules/ItemManager.h"
#include "rules/WalletManager.h"
#include "screens/rewards/ChestRewardSumaryScreen.h"
#include "screens/rewards/RewardCard.h"
#include "ui/PooledList.h"
#include "ui/ScreenController.h"

using engine::Callback;

namespace velmora::ui {

REGISTER_COMPONENT(ChestRewardScreen, Phase::Interface);

void ChestRewardScreen::Init(const ScreenConfigPtr& given) {
    ScreenOf::Init(given);
    if (!boxInstance.Show(config->Box, *RenderImage)) return;
    boxInstance->HideLabel();
    Listen<&ChestRewardScreen::OnBoxChanged>(boxInstance->StateChanged);
    boxInstance->MarkUnlocked();
    // Comes last, since OnBoxChanged hides the hint on any change of state, including one that
    // MarkUnlocked might cause.
    if (Hint) Hint->SetActive(true);
}

void ChestRewardScreen::onObjectReleased(engine::Object&) {
    // The current card joins those fading out, so that ReleaseAll covers it as well.
    waitForDestroyList.Add(std::exchange(currentFX, {}));
    waitForDestroyList.ReleaseAll();
    boxInstance.Release();
}

// The first tap opens the box, later ones send the current card away. While the box is opening and
// no card is there yet, a tap does nothing.
void ChestRewardScreen::OnTap() {
    if (!boxInstance) return;
    if (boxInstance.Is(ChristmasBox3D::BoxState::Closed)) return boxInstance->Open();
    // A card that is fading out has been taken already.
    if (currentFX && currentFX->State() < LoopingFXState::FadeOut) currentFX->TriggerFadeOut();
}

void ChestRewardScreen::OnBoxChanged(ChristmasBox3D::BoxState state) {
    if (Hint) Hint->SetActive(false);
    if (state == ChristmasBox3D::BoxState::Opened) ShowNextReward();
}

/// Skips minerals whose card can't be shown.
void ChestRewardScreen::ShowNextReward() {
    while (rewardIdx < std::size(kMinerals)) {
        // Advances before the card is tried; otherwise a mineral that can't be shown would keep
        // the loop here forever.
        const ConsumableItemType mineral = kMinerals[rewardIdx++];
        const int* count = config->Rewards.Find(mineral);
        if (count && ShowCard(mineral, *count)) return;
    }
    ShowSummary();
}

bool ChestRewardScreen::ShowCard(ConsumableItemType mineral, int count) {
    const ItemConfig* item = ItemManager::Instance().GetConfigByType(mineral);
    auto* card = item ? PlaceFromPool<RewardCard>(ItemAnimation, *Content) : nullptr;
    if (!card) return false;
    // The count goes in twice: as the gain's amount and in the token data, which is where
    // BossRewardGenericTokenFX reads it.
    card->Show(
        {static_cast<double>(count), [] { WalletManager::Instance().NotifyInventoryChanged(); },
         PremiumRewardConfig::EventTokenExtraData{item->Image, item->HudParticle, count,
                                                  HudPositionType::HalloweenUI, item->Name.LocalizedText()}});
    // Listening and setting currentFX come before StartFx, so that no change of state it causes is
    // missed.
    Listen<&ChestRewardScreen::OnCardChanged>(card->StateChanged);
    currentFX = card;
    card->StartFx(false);
    boxInstance->Reopen();
    return true;
}

void ChestRewardScreen::OnCardChanged(LoopingFX& card) {
    if (card.State() != LoopingFXState::Ended) return;
    // The card is still in the middle of reporting its change, so it is only put aside here;
    // OnUpdate releases ended cards.
    waitForDestroyList.Add(std::exchange(currentFX, {}));
    ShowNextReward();
}

void ChestRewardScreen::ShowSummary() {
    const auto summary = std::make_shared<ChestRewardSumaryConfig>();
    summary->Rewards = config->Rewards;
    summary->ClosedCallback = Callback<>::Do(this, [this] {
        ScreenController()->PopOverlay();
        // Runs after the overlay is gone. The callback is taken out first, so the config no longer
        // holds it while it runs.
        std::exchange(config->ClosedCallback, {})();
    });
    ScreenController()->PushOverlay(SummaryOverlay, summary);
}

}  // namespace velmora::ui
