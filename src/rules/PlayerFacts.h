/*
 * Connects the conditions, which ask through the PlayerWorld interface, with the managers of the
 * game's rules. The constructor registers the object as the current world, and from then on
 * questions asked there arrive at the overrides below.
 */
#pragma once

// Gives conditions the facts about the player's progress and possessions. Create it once, before any
// condition is evaluated.

#include "core/conditions/ConditionWorld.h"
#include "rules/Manager.h"

namespace velmora {

class PlayerFacts : public Manager<PlayerFacts>, public PlayerWorld {
public:
    // Current points to this very object, so it has to live as long as conditions are evaluated. A
    // second instance would take the place of the first.
    PlayerFacts() { PlayerWorld::Current = this; }

    int32_t CurrentSector() const override;
    int32_t HighestSector() const override;
    int32_t CurrentDimension() const override;
    int32_t EnemyCount() const override;
    int32_t EnemiesKilledInSector() const override;

    double GetAmount(Currency currency) const override;
    double GetAmount(ConsumableItemType item) const override;
    int32_t PurchaseCount(const PremiumShopItemConfig& item) const override;
    // The item may be null here, as may the promotion in PromotionCount; both then answer without
    // restricting the question to one.
    engine::DateTime LastPurchase(const PremiumShopItemConfig* item) const override;

    int32_t PropertyLevel(ShipPropertyType property) const override;
    double UpgradeCost(ShipPropertyType property, int32_t levels) const override;
    int32_t FragmentCount(const ShipPartConfig& part) const override;
    int32_t BoostCount(BoostType boost) const override;

    bool IsObjectiveCompleted(ObjectiveType objective) const override;
    int32_t CompletedObjectiveCount() const override;
    bool AreObjectivesActive() const override;

    int32_t PromotionCount(const PromotionConfig* promotion) const override;
    engine::DateTime LastPromotion(const PromotionConfig& promotion) const override;
    bool IsPromotionRunning(const PromotionConfig& promotion) const override;

    bool HasTutorialKey(const std::string& key) const override;
    // Nullopt when no time is stored under the key, even if HasTutorialKey finds something there.
    std::optional<engine::DateTime> TutorialTime(const std::string& key) const override;
    void WaitForButton(const std::string& buttonId, engine::Callback<> tapped) override;
    void StopWaitingForButton(const std::string& buttonId, const engine::Callback<>& tapped) override;

    std::string TestGroup() const override;
};

}  // namespace velmora
