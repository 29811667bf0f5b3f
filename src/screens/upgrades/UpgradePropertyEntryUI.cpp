/*
 * Turns the state of the ship, wallet and sector managers into one menu row and sends its
 * purchases to the transaction database. SetUpgradeType has to run first, since it loads the
 * config that the other methods read without a check. From then on Refresh compares a fresh Offer
 * with the stored one, and the stored one decides both what the labels show and how many levels a
 * tap buys.
 */
#include "screens/upgrades/UpgradePropertyEntryUI.h"

#include <algorithm>

#include "actions/HangarTransactions.h"
#include "core/Phase.h"
#include "core/config/ship/PlayerShipPropertyConfig.h"
#include "core/scene/EventLevel.h"
#include "core/texts/GameUtil.h"
#include "gamedb/TransactionDBManager.h"
#include "rules/BoostManager.h"
#include "rules/GameProgressManager.h"
#include "rules/PlayerShipConfigManager.h"
#include "rules/ShipManager.h"
#include "rules/WalletManager.h"
#include "screens/upgrades/UpgradeProperties.h"

using velmora::transaction::TransactionDBManager;
using velmora::transaction::UpgradeShipPropertyTransaction;
using velmora::util::GameUtil::DoubleFactorToFormatedstring;
using velmora::util::GameUtil::DoubleToFormatedString;

namespace velmora::ui {

REGISTER_COMPONENT(UpgradePropertyEntryUI, Phase::Interface);

namespace {

int LevelsPerTap(ShipPropertyType type) {
    const ShipManager& ship = ShipManager::Instance();
    // A fixed step applies even if the player can't pay for all of it: with a step of 10 and
    // credits for 4 levels, the row offers 10 and the button looks disabled.
    if (ship.UpgradeFactor() != UpgradeMultiplierType::Max) return LevelsAtOnce();
    // A player who can't pay for any level sees the price of one.
    return std::max(1, ship.GetAffordableLevels(type, WalletManager::Instance().Credits()));
}

std::string TutorialIdOf(ShipPropertyType type) {
    switch (type) {
        case ShipPropertyType::Missile:
            return "UPGRADE_MISSILE_BUTTON";
        case ShipPropertyType::MachineGun:
            return "UPGRADE_MACHINEGUN_BUTTON";
        case ShipPropertyType::Abilities:
            return "UPGRADE_ABILITIES_BUTTON";
        case ShipPropertyType::Hull:
            return "UPGRADE_HULL_BUTTON";
    }
    return {};
}

}  // namespace

void UpgradePropertyEntryUI::SetUpgradeType(ShipPropertyType newType) {
    type = newType;
    config = PlayerShipConfigManager::Instance().GetPropertyConfigByType(type);
    if (!config) return Owner().SetActive(false);
    UpgradeButton->SetTutorialId(TutorialIdOf(type));
    if (MultiplierUI)
        MultiplierUI->SetActive(
            type != ShipPropertyType::Hull &&
            BoostManager::Instance().HasPremiumBoost(PermanentPremiumBoostType::DamageDoubler));
    if (auto* picture = Highlight->Get<engine::Image>()) picture->SetSprite(config->Image);
    Name->SetText(config->Name.LocalizedText());
    StrengthLabel->SetText(config->Description.LocalizedText());
    PropertyName->SetText(config->PropertyName.LocalizedText());
    // Shown without a comparison, because a row that is given a new type may happen to have the
    // same levels and price as before, and Refresh would then keep the old texts.
    offer = CurrentOffer();
    ShowOffer();
    ShowButton();
}

// ---- what it shows ----

UpgradePropertyEntryUI::Offer UpgradePropertyEntryUI::CurrentOffer() const {
    const ShipManager& ship = ShipManager::Instance();
    const int levels = LevelsPerTap(type);
    // A property with UnlockSector 10 is locked while the highest sector is 9, and open from 10
    // on.
    return {.isLocked = GameProgressManager::Instance().HighestSector() < config->UnlockSector,
            .level = ship.GetLevel(type),
            .levels = levels,
            .price = ship.GetShipPropertyUpgradeCost(type, levels)};
}

void UpgradePropertyEntryUI::Refresh() {
    const Offer now = CurrentOffer();
    if (now != offer) {
        offer = now;
        ShowOffer();
    }
    // Credits aren't part of the offer, so the button is set even when the offer is unchanged:
    // income can make the same price payable.
    ShowButton();
}

void UpgradePropertyEntryUI::ShowOffer() {
    Image->SetSprite(offer.isLocked ? config->LockedImage : config->Image);
    LockedGroup->SetActive(offer.isLocked);
    UnlockedGroup->SetActive(!offer.isLocked);
    UnlockText->SetText(config->UnlockSector);
    LevelLabel->SetText(offer.level, offer.levels);
    CostLabel->SetText(DoubleToFormatedString(offer.price));
    ShowStrength();
}

void UpgradePropertyEntryUI::ShowStrength() {
    const ShipManager& ship = ShipManager::Instance();
    if (!ship.IsShipPropertyUnlocked(type)) {
        PropertyValue->SetText("---");
        return PropertyIncrease->SetText("");
    }
    // The boost multiplies both numbers, so they stay on the same scale: a value of 10 and an
    // increase of 2 with a boost of 2 show as 20 and 4.
    const double boost = ship.GetShipPropertyBoost(type, true);
    const double increase = ship.GetShipPropertyUpgradeIncrease(type, offer.levels);
    // With a decimal, since the first levels add less than 1.
    PropertyValue->SetText(DoubleFactorToFormatedstring(ship.GetShipPropertyValue(type) * boost));
    PropertyIncrease->SetText(std::string("+ ") + DoubleFactorToFormatedstring(increase * boost));
}

void UpgradePropertyEntryUI::ShowButton() {
    const bool isOpen = !IsEventLevel() && CanPay(offer.price);
    UpgradeButton->Button().LookDisabled(!isOpen);
    CreditsImage->SetSprite(isOpen ? CreditsSprite : BlockedCreditsSprite);
    if (ButtonShine) ButtonShine->SetActive(isOpen);
}

// ---- buying ----

void UpgradePropertyEntryUI::OnUpgradeButton() {
    if (IsEventLevel()) return;
    // The level count comes from the stored offer and just the price is computed anew. With Max,
    // credits earned since the last frame therefore don't add levels that the player hasn't seen.
    const double price = ShipManager::Instance().GetShipPropertyUpgradeCost(type, offer.levels);
    const bool canPay = CanPay(price);
    if (canPay && TransactionDBManager::Instance().ApplyTransaction(
                      UpgradeShipPropertyTransaction(type, offer.levels, price, kTellNow)))
        Highlight->SetHighlight(true);
    Refresh();  // a second tap may come in the same frame
    // Tells whether the credits sufficed, not whether the transaction went through; the highlight
    // needs both.
    Clicked(canPay);
}

}  // namespace velmora::ui
