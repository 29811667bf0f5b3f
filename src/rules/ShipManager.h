#pragma once

// Answers every question about the player's ship: how far it is upgraded, what the next levels bring and
// cost, which parts and colours it has, how much damage it does. All of that is read from the player's data;
// it changes through transactions only. In an event fight the ship can be a friend's: then some answers are
// overridden until the fight is over.

#include <cstdint>
#include <memory>
#include <string>

#include "core/BoostTypes.h"
#include "core/OrderedMap.h"
#include "core/ShipTypes.h"
#include "engine/Callback.h"
#include "engine/Routine.h"
#include "rules/Manager.h"

namespace velmora {

class PlayerShipConfig;
class ShipPartConfig;

/// The number of levels per tap on the upgrade screen.
enum class UpgradeMultiplierType : int32_t { Factor1, Factor10, Factor100, Max };

/// All levels, as sent with tracking events.
struct ShipLevelData {
    int32_t mg = 0;
    int32_t missile = 0;
    int32_t shield = 0;  // the hull
    int32_t ability = 0;

    void Fields(auto& f) { f("mg", mg), f("missile", missile), f("shield", shield), f("ability", ability); }
};

class ShipManager : public Manager<ShipManager> {
public:
    ShipManager();
    ~ShipManager() override;
    engine::Routine InitCo();

    engine::Event<ShipPropertyType> ShipPropertyUpgraded;
    engine::Event<> ShipBoostChanged;  // the boosts by ship parts have changed
    engine::Event<> ShipFragmentsChanged;
    void NotifyShipPropertyUpgraded(ShipPropertyType type) { ShipPropertyUpgraded(type); }
    /// After fragments were granted.
    void NotifyShipFragmentsChanged();

    // Properties

    int GetLevel(ShipPropertyType type) const;
    double GetShipPropertyValue(ShipPropertyType type) const;
    /// The same with everything that boosts it.
    double GetBoostedPropertyValue(ShipPropertyType type) const;
    bool IsShipPropertyUnlocked(ShipPropertyType type) const;
    /// What the next levels add to the value.
    double GetShipPropertyUpgradeIncrease(ShipPropertyType type, int levels) const;
    /// What the next levels cost together, in credits.
    double GetShipPropertyUpgradeCost(ShipPropertyType type, int levels) const;
    /// The same for all four properties.
    double GetShipPropertyUpgradeCost(int levels) const;
    /// How many levels those credits buy at once.
    int GetAffordableLevels(ShipPropertyType type, double credits) const;
    /// The factor of boosts that the screens show beside the property.
    double GetShipPropertyBoost(ShipPropertyType type, bool permanentOnly = true) const;

    ShipLevelData GetLevelTrackingData() const;

    /// Damage per second of machine gun and missiles. Cached until SetDpsDirty is called.
    double CurrentDPS() const;
    void SetDpsDirty() { dpsDirty = true; }

    UpgradeMultiplierType UpgradeFactor() const { return upgradeFactor; }
    void SetUpgradeFactor(UpgradeMultiplierType factor) { upgradeFactor = factor; }

    // Parts and colours

    /// The id of the part in that place; that of the standard part if the player chose none. Empty only
    /// before the parts are loaded.
    const std::string& GetAssignedShipPart(ShipPartType type) const;
    ShipColorStyle GetAssignedColorStyle(ShipPartType type) const;
    int CollectedFragments() const;  // of all parts
    int GetCollectedFragments(const std::string& partId) const;
    bool HasSeenShipPart(const std::string& partId, int tier) const;
    bool HasSeenAbility(const std::string& abilityId) const;
    /// What the fitted parts contribute to a boosted value, see BoostHelper.
    double GetShipBoostMultiplicator(BoostQueryType query) const;
    /// The value with the fitted parts alone.
    double CalculateShipPartBoost(double origin, BoostQueryType query) const;

    /// The ship itself; none when it isn't loaded.
    const PlayerShipConfig* ShipConfig() const { return playerShipConfig.get(); }

    // A friend's ship

    void OverrideShipPropertyValue(ShipPropertyType type, int level) {
        overwrittenShipPropertyValues[type] = level;
    }
    void ClearOverriddenShipProperties() { overwrittenShipPropertyValues.Clear(); }
    void OverrideFragments(const std::string& partId, int count) { overwrittenFragments[partId] = count; }
    void ClearOverriddenFragments() { overwrittenFragments.Clear(); }
    /// An empty id means the standard part.
    void OverrideShipPart(ShipPartType type, const std::string& partId) {
        overwrittenShipParts[type] = partId;
    }
    void OverrideShipStyle(ShipPartType type, ShipColorStyle style) { overwrittenShipStyles[type] = style; }
    /// Parts and colours.
    void ClearOverriddenShipParts();

private:
    const ShipPartConfig* FittedPart(ShipPartType type) const;

    UpgradeMultiplierType upgradeFactor = UpgradeMultiplierType::Factor1;
    OrderedMap<ShipPropertyType, int> overwrittenShipPropertyValues;
    OrderedMap<std::string, int> overwrittenFragments;
    OrderedMap<ShipPartType, std::string> overwrittenShipParts;
    OrderedMap<ShipPartType, ShipColorStyle> overwrittenShipStyles;
    std::shared_ptr<const PlayerShipConfig> playerShipConfig;
    mutable double dps = 0;
    mutable bool dpsDirty = true;
};

}  // namespace velmora
