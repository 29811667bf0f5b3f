/*
 * Runs the chest through a cycle driven by the box's state. A tap books the reward and opens the
 * box; once Opened, the reward screen appears, and its closing shuts the box; once Closed, the
 * price of the next reward is set. The reward waits in cachedReward in between, and while that is
 * filled the screen can't be closed.
 */
#include "screens/events/RegularEventChestScreen.h"

#include "core/texts/GameUtil.h"
#include "rules/EventRewards.h"
#include "rules/WalletManager.h"
#include "ui/ShopOpener.h"

using engine::Callback;

namespace velmora::ui {

REGISTER_COMPONENT(RegularEventChestScreen);

void RegularEventChestScreen::OnCreate() {
    EventScreen::OnCreate();
    WhenTapped<&RegularEventChestScreen::onTakeButton>(TakeButton, this);
    WhenTapped<&RegularEventChestScreen::OnShop>(ShopButton, this);
}

void RegularEventChestScreen::Init(const ScreenConfigPtr& given) {
    EventScreen::Init(given);
    if (BalanceUI) BalanceUI->SetItemType(Event().Token);
    // Without a box there is nothing to listen to or to price, and updateUI would use the missing
    // instance.
    if (!boxInstance.Show(AssetCache::Instance().LoadSync(Event().Box3dObject), *RenderImage)) return;
    Listen<&RegularEventChestScreen::OnBoxChanged>(boxInstance->StateChanged);
    updateUI();
}

void RegularEventChestScreen::onObjectReleased(engine::Object& released) {
    EventScreen::onObjectReleased(released);
    boxInstance.Release();
    // A leftover reward would keep Close from working when the pooled screen is used again.
    cachedReward.clear();
}

void RegularEventChestScreen::updateUI() {
    if (Hint) Hint->SetActive(true);
    const EventReward* next = EventRewards::Next(Event());
    if (!next) return boxInstance->SetPrice("");
    boxInstance->SetPrice(util::GameUtil::DoubleToFormatedString(next->NeededTokens));
    if (HasKeysFor(*next)) boxInstance->MarkUnlocked();
}

bool RegularEventChestScreen::HasKeysFor(const EventReward& reward) const {
    return WalletManager::Instance().GetItemCount(Event().Token) >= reward.NeededTokens;
}

void RegularEventChestScreen::onTakeButton() {
    const EventReward* next = EventRewards::Next(Event());
    // Only a closed box accepts a tap, so quick taps can't take a second reward while the first is
    // still being shown.
    if (!next || !boxInstance.Is(ChristmasBox3D::BoxState::Closed)) return;
    // Books the reward before any animation, so what follows is display only. A failed attempt
    // becomes an empty list, which also leaves the screen free to close.
    cachedReward = EventRewards::TakeNext(Event()).value_or(Rewards());
    if (cachedReward.empty()) {
        boxInstance->Wobble();
        // Taking can fail although the keys suffice, so the hint about missing keys depends on its
        // own check.
        if (!HasKeysFor(*next)) NotEnoughKeys->Pulse({});
    } else {
        WalletManager::Instance().NotifyInventoryChanged();
        if (Hint) Hint->SetActive(false);
        boxInstance->SetPrice("");
        boxInstance->Open();
    }
}

void RegularEventChestScreen::OnBoxChanged(ChristmasBox3D::BoxState state) {
    if (state == ChristmasBox3D::BoxState::Opened) ShowReward();
    if (state == ChristmasBox3D::BoxState::Closed) updateUI();  // now with the price of the next reward
}

void RegularEventChestScreen::ShowReward() {
    const auto shown = std::make_shared<MultiRewardConfig>();
    for (const Reward& reward : cachedReward) shown->Add(reward);
    shown->ClosedCallback = Callback<>::Do(this, [this] {
        // Emptied before the box closes, so that the player can leave the screen from here on. The
        // box then reports Closed, which brings back the hint and the next price through updateUI.
        cachedReward.clear();
        if (boxInstance) boxInstance->Close();
    });
    OpenScreen(MultiRewardFX, shown, &MultiRewardConfig::ClosedCallback, kAboveMenu);
}

void RegularEventChestScreen::OnShop() { ShopOpener::Open(ShopType::Premium, "Christmas_Chest"); }

}  // namespace velmora::ui
