/*
 * Draws the player's points as a partly filled circle against the cost of the next reward, along
 * with the state of the points doubler. The values are read once, in Init, after the base class
 * has taken the config that Event() relies on. A tap on the points button leads to the promo shop.
 */
#include "screens/events/RegularEventEPScreen.h"

#include <algorithm>

#include "core/config/items/ItemConfig.h"
#include "core/texts/GameUtil.h"
#include "gamedb/TransactionDBManager.h"
#include "gamedb/model/Statistics.h"
#include "rules/BoostManager.h"
#include "rules/ItemManager.h"
#include "rules/WalletManager.h"
#include "ui/ShopOpener.h"

namespace velmora::ui {

REGISTER_COMPONENT(RegularEventEPScreen);

void RegularEventEPScreen::OnCreate() {
    EventScreen::OnCreate();
    WhenTapped<&RegularEventEPScreen::OnShop>(EPButton, this);
}

void RegularEventEPScreen::Init(const ScreenConfigPtr& given) {
    EventScreen::Init(given);
    if (EPDouberUI) EPDouberUI->SetConfig(config->EventConfig);
    updateUI();
}

void RegularEventEPScreen::updateUI() {
    const ItemManager& items = ItemManager::Instance();
    const bool isDoubled =
        BoostManager::Instance().HasPremiumBoost(PermanentPremiumBoostType::ChristmasEPDoubler2017);
    // May be null when no item matches the event's doubler; the pictures then stay as they are,
    // while the visibility is still set.
    const ItemConfig* doubler = items.GetConfigByType(Event().EPDoubler);
    // The active and inactive images are optional and tested separately. Where a template has
    // both, exactly one is visible.
    if (EPDoublerActive) {
        EPDoublerActive->Owner().SetActive(isDoubled);
        if (doubler) EPDoublerActive->SetSprite(doubler->SmallImage);
    }
    if (EPDoublerInactive) {
        EPDoublerInactive->Owner().SetActive(!isDoubled);
        if (doubler) EPDoublerInactive->SetSprite(doubler->GreyImage);
    }
    XPIcon->SetSprite(items.PictureOf(Event().XPItem));
    TokenImage->SetSprite(items.PictureOf(Event().Token));

    const EventReward* next = Event().GetEventBossReward(
        Event().GetEventBossRewardIdx(transaction::TransactionDBManager::Instance().Statistics()));
    // Without a next reward, or with an empty one, the texts and the circle keep their previous
    // content; front() below needs at least one entry.
    if (!next || next->Rewards.empty()) return;
    const int held = WalletManager::Instance().GetItemCount(Event().XPItem), needed = next->NeededTokens;
    XPText->SetText(held, needed);
    RewardAmount->SetText(util::GameUtil::DoubleToFormatedString(next->Rewards.front().Amount));
    // Holding 30 of 120 points gives 0.25, and a surplus is clamped to 1. A reward that costs
    // nothing counts as reached, which also avoids dividing by zero.
    const float part =
        needed > 0 ? std::clamp(static_cast<float>(held) / static_cast<float>(needed), 0.0f, 1.0f) : 1;
    // Maps the part onto the range the circle's picture uses: from 0.1 to 0.9, a part of 0.25
    // fills 0.1 + 0.25 * 0.8 = 0.3.
    XPCircle->SetFillAmount(MinXPCircle + part * (MaxXPCircle - MinXPCircle));
}

void RegularEventEPScreen::OnShop() {
    // Does nothing where no shop opener is set.
    if (ShopOpener::Current) ShopOpener::Current->OpenPromoShop(false, true, {});
}

}  // namespace velmora::ui
