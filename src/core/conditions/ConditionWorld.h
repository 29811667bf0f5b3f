#pragma once

// What conditions need to know about the game. The core can't depend on the folders that have this data, so
// classes there implement these interfaces and register themselves:
//
//     class GameFacts : public engine::Living, public PlayerWorld { ... };
//     PlayerWorld::Current = &facts;
//
// Without a registered object, the conditions that need it are false.

#include <optional>
#include <string>

#include "core/BoostTypes.h"
#include "core/GameStates.h"
#include "core/ItemTypes.h"
#include "core/ObjectiveType.h"
#include "core/ShipTypes.h"
#include "engine/Callback.h"
#include "engine/Time.h"

namespace velmora {

class PremiumShopItemConfig;
class PromotionConfig;
class ShipPartConfig;

/// The player's progress and possessions.
class PlayerWorld {
public:
    virtual ~PlayerWorld() = default;
    static inline engine::Ref<PlayerWorld> Current;

    virtual int32_t CurrentSector() const = 0;
    virtual int32_t HighestSector() const = 0;
    virtual int32_t CurrentDimension() const = 0;
    virtual int32_t EnemyCount() const = 0;  // of the current sector
    virtual int32_t EnemiesKilledInSector() const = 0;

    virtual double GetAmount(Currency currency) const = 0;
    virtual double GetAmount(ConsumableItemType item) const = 0;
    virtual int32_t PurchaseCount(const PremiumShopItemConfig& item) const = 0;
    /// In UTC; 1970-01-01 when it was never bought. Null stands for the last purchase of any item.
    virtual engine::DateTime LastPurchase(const PremiumShopItemConfig* item) const = 0;

    virtual int32_t PropertyLevel(ShipPropertyType property) const = 0;
    virtual double UpgradeCost(ShipPropertyType property, int32_t levels) const = 0;
    virtual int32_t FragmentCount(const ShipPartConfig& part) const = 0;
    /// The number that the player owns, without those that the shop offers.
    virtual int32_t BoostCount(BoostType boost) const = 0;

    virtual bool IsObjectiveCompleted(ObjectiveType objective) const = 0;
    virtual int32_t CompletedObjectiveCount() const = 0;
    virtual bool AreObjectivesActive() const = 0;

    /// Null stands for all promotions together.
    virtual int32_t PromotionCount(const PromotionConfig* promotion) const = 0;
    /// In UTC; 1970-01-01 when there was none.
    virtual engine::DateTime LastPromotion(const PromotionConfig& promotion) const = 0;
    virtual bool IsPromotionRunning(const PromotionConfig& promotion) const = 0;

    virtual bool HasTutorialKey(const std::string& key) const = 0;
    /// In UTC; none when no time is kept under that key.
    virtual std::optional<engine::DateTime> TutorialTime(const std::string& key) const = 0;
    /// Calls back once, when the button is next tapped.
    virtual void WaitForButton(const std::string& buttonId, engine::Callback<> tapped) = 0;
    virtual void StopWaitingForButton(const std::string& buttonId, const engine::Callback<>& tapped) = 0;

    virtual std::string TestGroup() const = 0;
};

/// The running level.
class LevelWorld {
public:
    virtual ~LevelWorld() = default;
    static inline engine::Ref<LevelWorld> Current;

    /// None while no sector level runs.
    virtual std::optional<LevelState> SectorState() const = 0;
    /// Repair kits used in this level.
    virtual int32_t RepairsUsed() const = 0;
    /// The id of the ability in that slot; empty when there is none.
    virtual std::string AbilityInSlot(int32_t slot) const = 0;
};

/// The application and its screens.
class ScreenWorld {
public:
    virtual ~ScreenWorld() = default;
    static inline engine::Ref<ScreenWorld> Current;

    virtual LifecycleState State() const = 0;
    /// The id of the layer's current screen; empty when it shows none. None when there is no such layer.
    virtual std::optional<std::string> CurrentScreenId(ScreenType layer) const = 0;
};

}  // namespace velmora
