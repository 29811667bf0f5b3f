#include "screens/events/BossMapV2ChestInfoOverlay.h"

#include "actions/EventRewardTransactions.h"
#include "engine/Numbers.h"
#include "gamedb/TransactionDBManager.h"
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

/// Not while it opens: its rewards are booked, and still to be shown.
void BossMapV2ChestInfoOverlay::Leave() {
    if (!rewardFxConfig) CallOnce(config->ClosedCallback, false);
}

void BossMapV2ChestInfoOverlay::onTakeButton() {
    using enum BossMapV2EntryUI::States;
    if (!boxInstance.Is(ChristmasBox3D::BoxState::Closed)) return;
    if (config->State == Uncompleted) {
        boxInstance->Wobble();
        NotEnoughKeys->Pulse({});
    } else if (config->State == Current) {
        rewardFxConfig = Open(*config->EventConfig, config->Idx, config->EventProgress);
        if (!rewardFxConfig) return;
        boxInstance->SetPrice("");
        boxInstance->Open();
    }
}

std::shared_ptr<PremiumRewardConfig> BossMapV2ChestInfoOverlay::Open(const EventConfig& event, int idx,
                                                                     int progress) {
    const EventMapEntry* entry = event.EventMap ? event.EventMap->GetEntry(idx) : nullptr;
    if (!entry || entry->Type != EventMapEntryTypes::RewardBox) return nullptr;
    transaction::OpenEventMapChestTransaction opened(event.Id, progress);
    const auto shown = std::make_shared<PremiumRewardConfig>();
    shown->Intro = PremiumRewardConfig::IntroType::GenericReward;
    for (const EventRewardEntry& reward : entry->Rewards) {
        if (reward.Type != EventRewardType::Items) continue;
        const int amount = engine::ToInteger<int>(reward.Amount);
        opened.AddItem(reward.ItemType, amount);
        shown->SetItem(reward.ItemType, amount);
    }
    return transaction::TransactionDBManager::Instance().ApplyTransaction(opened) ? shown : nullptr;
}

void BossMapV2ChestInfoOverlay::OnBoxChanged(ChristmasBox3D::BoxState state) {
    if (state == ChristmasBox3D::BoxState::Closed) return updateUI();  // it has stopped wobbling
    if (state != ChristmasBox3D::BoxState::Opened || !rewardFxConfig) return;
    ShopOpener::ShowRewards(rewardFxConfig,
                            Callback<>::Do(this, [this] { CallOnce(config->ClosedCallback, true); }));
}

}  // namespace velmora::ui
