/*
 * Shows one offer of the shop and swaps it for the next with a small state machine. Replace starts
 * the fade-out; OnUpdate waits for the clip to end, shows the new offer, fades it in and then
 * frees the button. UpdateButton derives the lock and the button from the wallet, the owned boosts
 * and the running change, so it may be called at any time.
 */
#include "screens/shops/DarkMatterShopEntryUI.h"

#include "core/Phase.h"
#include "core/config/boosts/BoostDefinitionConfig.h"
#include "core/texts/GameUtil.h"
#include "rules/WalletManager.h"

using velmora::util::GameUtil::DoubleToFormatedString;

namespace velmora::ui {

REGISTER_COMPONENT(DarkMatterShopEntryUI, Phase::Interface);

void DarkMatterShopEntryUI::OnActivate() {
    Listen<&DarkMatterShopEntryUI::OnClicked>(Button->Clicked);
    Listen<&DarkMatterShopEntryUI::UpdateButton>(WalletManager::Instance().DarkMatterIncreased);
    Listen<&DarkMatterShopEntryUI::UpdateButton>(WalletManager::Instance().DarkMatterDecreased);
    Listen<&DarkMatterShopEntryUI::UpdateButton>(BoostManager::Instance().BoostsUpdated);
}

void DarkMatterShopEntryUI::SetOffer(std::optional<PermanentBoostShopEntry> newOffer) {
    offer = newOffer;
    change = Change::None;
    // Puts the slot back to the first frame of the fade-out; a swap that was cut short could
    // otherwise leave it faded.
    Get<engine::Animation>()->Sample(FadeOutanim, 0);
    ShowOffer();
}

void DarkMatterShopEntryUI::Replace(std::optional<PermanentBoostShopEntry> next) {
    // Offer() returns the next offer from here on, while the labels keep the old one until the
    // fade-out has ended.
    offer = next;
    change = Change::Leaves;
    Get<engine::Animation>()->Play(FadeOutanim);
    Button->SetInteractable(false);
}

void DarkMatterShopEntryUI::OnUpdate() {
    // Each step waits for the clip of the step before it, so the change moves on by one state per
    // finished clip.
    if (change == Change::None || Get<engine::Animation>()->IsPlaying()) return;
    if (change == Change::Leaves) {
        change = Change::Comes;
        Owner().SetActive(false);  // and on again, so that a double tap doesn't buy the next offer, too
        ShowOffer();
        Get<engine::Animation>()->Play(FadeInAnim);
    } else {
        change = Change::None;
        UpdateButton();
    }
}

void DarkMatterShopEntryUI::ShowOffer() {
    // An empty offer and a type without a definition are treated alike: the slot is switched off
    // and its labels stay as they were.
    const BoostDefinitionConfig* boost =
        offer ? BoostManager::Instance().GetBoostDefinitionByType(offer->Type) : nullptr;
    Owner().SetActive(boost != nullptr);
    if (!boost) return;
    Image->SetSprite(boost->Image);
    NameLabel->SetText(boost->Name.LocalizedText());
    LevelLabel->SetText(offer->CountingNumber);
    LevelBefore->SetText(offer->CountingNumber - 1);
    // The value is a fraction and the text wants percent: 0.25 is filled in as 25.
    ValueLabel->SetText(util::GameUtil::FillPlaceholders(boost->Description.LocalizedText(),
                                                         {DoubleToFormatedString(offer->Value() * 100)}));
    CostLabel->SetText(DoubleToFormatedString(offer->Cost()));
    Button->SetTutorialId("DM_SHOP_" + offer->Name());
    UpdateButton();
}

/// Levels of one boost that are on offer together are sold in their order: a purchase adds one level, and
/// each has its own price.
void DarkMatterShopEntryUI::UpdateButton() {
    if (!offer) return Button->SetInteractable(false);
    const int owned = BoostManager::Instance().GetPermanentBoostCount(offer->Type, false);
    // With two levels owned, level 3 can be bought, while level 4 stays locked until level 3 is
    // owned.
    const bool isLater = offer->CountingNumber > owned + 1;
    Lock->SetActive(isLater);
    LevelLabel->Owner().SetActive(!isLater);  // the lock says "after level 1" in its place
    // Wallet and boost events also arrive during a swap; the test of the change keeps them from
    // enabling the button too early. A balance equal to the price is enough.
    Button->SetInteractable(change == Change::None && !isLater &&
                            offer->Cost() <= WalletManager::Instance().DarkMatter());
}

}  // namespace velmora::ui
