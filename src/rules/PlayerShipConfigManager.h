#pragma once

// The ship's upgradeable properties with their curves, and all its abilities.

#include <array>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "core/AbilityTypes.h"
#include "core/ShipTypes.h"
#include "engine/Routine.h"
#include "rules/CurveTable.h"
#include "rules/Manager.h"

namespace velmora {

class PlayerShipAbilityConfig;
class PlayerShipPropertyConfig;

class PlayerShipConfigManager : public Manager<PlayerShipConfigManager> {
public:
    PlayerShipConfigManager();
    ~PlayerShipConfigManager() override;
    engine::Routine InitCo();

    const PlayerShipPropertyConfig* GetPropertyConfigByType(ShipPropertyType type) const;
    /// A property's value at that level; 0 without configuration.
    double GetValue(ShipPropertyType type, int level) const;
    /// The price of the upgrade from that level to the next, before boosts; infinite without configuration.
    double GetCost(ShipPropertyType type, int level) const;

    const PlayerShipAbilityConfig* GetAbilityConfigByType(ShipAbilityType type) const;
    const PlayerShipAbilityConfig* GetAbilityConfigById(const std::string& id) const;
    /// The ability that is won with the boss of that sector.
    const PlayerShipAbilityConfig* GetAbilityUnlock(int sector) const;
    /// In the order of the screens.
    const std::vector<const PlayerShipAbilityConfig*>& AllAbilities() const { return sortedAbilities; }

private:
    struct Property {
        std::shared_ptr<const PlayerShipPropertyConfig> config;
        CurveTable value, cost;
    };
    const Property* Find(ShipPropertyType type) const;

    std::array<std::optional<Property>, 4> properties;
    std::vector<std::shared_ptr<const PlayerShipAbilityConfig>> abilityConfigs;  // in loading order
    std::vector<const PlayerShipAbilityConfig*> sortedAbilities;
};

}  // namespace velmora
