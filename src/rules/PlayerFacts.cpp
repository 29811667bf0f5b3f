/*
 * Answers the questions of conditions by passing each one on to the manager or the saved data that
 * knows the answer. Nothing is stored here, so an answer reflects the state at the moment of the
 * call. Questions about levels, upgrade costs, fragments and permanent boosts first create an
 * OwnShip, because a condition may be evaluated while the player flies a friend's ship.
 */
#include "rules/PlayerFacts.h"

#include <algorithm>

#include "core/config/ship/ShipPartConfig.h"
#include "core/config/shop/PromotionConfig.h"
#include "engine/Platform.h"
#include "gamedb/TransactionDBManager.h"
#include "gamedb/model/Inventory.h"
#include "rules/BoostManager.h"
#include "rules/GameContext.h"
#include "rules/GameProgressManager.h"
#include "rules/ObjectivesManager.h"
#include "rules/OwnShip.h"
#include "rules/ShipManager.h"
#include "rules/TutorialManager.h"
#include "rules/WalletManager.h"

namespace velmora {

namespace {

const GameProgressManager& Journey() { return GameProgressManager::Instance(); }
const WalletManager& Wallet() { return WalletManager::Instance(); }
// Fetched from the database for each question instead of being kept in a member, so no reference
// to the inventory is held between calls.
const transaction::db::Inventory::Promo& Promotions() {
    return transaction::TransactionDBManager::Instance().Inventory().promo;
}

}  // namespace

int32_t PlayerFacts::CurrentSector() const { return Journey().CurrentSector(); }
int32_t PlayerFacts::HighestSector() const { return Journey().HighestSector(); }
int32_t PlayerFacts::CurrentDimension() const { return Journey().Dimension(); }
int32_t PlayerFacts::EnemyCount() const { return Journey().EnemiesInSector(); }
int32_t PlayerFacts::EnemiesKilledInSector() const { return Journey().KilledEnemiesInSector(); }

double PlayerFacts::GetAmount(Currency currency) const { return Wallet().GetCurrency(currency); }
double PlayerFacts::GetAmount(ConsumableItemType item) const { return Wallet().GetItemCount(item); }

int32_t PlayerFacts::PurchaseCount(const PremiumShopItemConfig& item) const {
    return Wallet().GetPremiumPurchaseCount(item);
}

engine::DateTime PlayerFacts::LastPurchase(const PremiumShopItemConfig* item) const {
    // Null asks for the last purchase without naming an item.
    return item ? Wallet().GetLastPurchaseTime(*item) : Wallet().GetLastPurchaseTime();
}

int32_t PlayerFacts::PropertyLevel(ShipPropertyType property) const {
    // Must be a named variable that lives until the return value is computed; a temporary would be
    // gone before the manager is asked. OwnShip counts its instances, so this also works when the
    // caller already holds one. The same holds for the three methods below.
    const OwnShip own;
    return ShipManager::Instance().GetLevel(property);
}

double PlayerFacts::UpgradeCost(ShipPropertyType property, int32_t levels) const {
    const OwnShip own;
    return ShipManager::Instance().GetShipPropertyUpgradeCost(property, levels);
}

int32_t PlayerFacts::FragmentCount(const ShipPartConfig& part) const {
    const OwnShip own;
    return ShipManager::Instance().GetCollectedFragments(part.Id);
}

int32_t PlayerFacts::BoostCount(BoostType boost) const {
    const OwnShip own;
    return BoostManager::Instance().GetPermanentBoostCount(boost, false);
}

bool PlayerFacts::IsObjectiveCompleted(ObjectiveType objective) const {
    return ObjectivesManager::Instance().IsObjectiveCompleted(objective);
}
int32_t PlayerFacts::CompletedObjectiveCount() const {
    return ObjectivesManager::Instance().CompletedObjectives();
}
bool PlayerFacts::AreObjectivesActive() const { return ObjectivesManager::Instance().IsActive(); }

int32_t PlayerFacts::PromotionCount(const PromotionConfig* promotion) const {
    // Null asks for the count without naming a promotion, as in LastPurchase.
    return promotion ? Promotions().GetPromotionCount(promotion->Id) : Promotions().GetPromotionCount();
}

engine::DateTime PlayerFacts::LastPromotion(const PromotionConfig& promotion) const {
    return Promotions().GetPromotionTime(promotion.Id);
}

bool PlayerFacts::IsPromotionRunning(const PromotionConfig& promotion) const {
    // An active entry whose start lies in the future doesn't count yet. The end isn't compared
    // here: being in the active list is what decides.
    return std::ranges::any_of(Promotions().Active(), [&](const auto& active) {
        return active.PromotionId == promotion.Id && engine::TheClock().UtcNow() >= active.Started;
    });
}

bool PlayerFacts::HasTutorialKey(const std::string& key) const {
    return TutorialManager::Instance().ExistsTutorialKey(key);
}

std::optional<engine::DateTime> PlayerFacts::TutorialTime(const std::string& key) const {
    const TutorialManager& tutorial = TutorialManager::Instance();
    // Asks for a key that holds a time, not just for a key of that name. The check comes first so
    // that a missing time becomes nullopt; otherwise the default DateTime passed below could be
    // taken for a real one.
    if (!tutorial.ExistsTutorialKey<engine::DateTime>(key)) return std::nullopt;
    return tutorial.GetTutorialKey(key, engine::DateTime());
}

void PlayerFacts::WaitForButton(const std::string& buttonId, engine::Callback<> tapped) {
    TutorialManager::Instance().WaitForTutorialButton(buttonId, std::move(tapped));
}

void PlayerFacts::StopWaitingForButton(const std::string& buttonId, const engine::Callback<>& tapped) {
    // The callback is passed along with the button's id, so the caller has to keep a copy of what
    // it gave to WaitForButton, which moves its own parameter away.
    TutorialManager::Instance().RemoveWaiTForButonCallback(buttonId, tapped);
}

std::string PlayerFacts::TestGroup() const { return GameContext::Instance().ABGroup(); }

}  // namespace velmora
