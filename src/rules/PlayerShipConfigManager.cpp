/*
 * Loads the ship's property and ability configurations into memory and answers lookups on them by
 * type, id or sector. InitCo must have finished before the queries find anything; until then they
 * return null, zero or an infinite cost. Properties lie in an array indexed by their type, with
 * curves built once at loading, while abilities are searched linearly in loading order.
 */
#include "rules/PlayerShipConfigManager.h"

#include <algorithm>
#include <limits>

#include "core/config/AsyncConfigLoader.h"
#include "core/config/ship/PlayerShipAbilityConfig.h"
#include "core/config/ship/PlayerShipPropertyConfig.h"

namespace velmora {

PlayerShipConfigManager::PlayerShipConfigManager() = default;
PlayerShipConfigManager::~PlayerShipConfigManager() = default;

engine::Routine PlayerShipConfigManager::InitCo() {
    AsyncConfigLoader<PlayerShipPropertyConfig> propertyLoader;
    co_await propertyLoader.LoadCo();
    properties = {};
    for (const auto& config : propertyLoader.Found()) {
        // at() throws for a type outside the four slots, so a further property type needs a larger
        // array.
        std::optional<Property>& property = properties.at(static_cast<size_t>(config->Type));
        // The first configuration of a type wins; later duplicates are ignored.
        if (!property) property = {config, CurveTable(config->Value), CurveTable(config->Cost)};
    }
    co_await engine::EndOfFrame{};

    AsyncConfigLoader<PlayerShipAbilityConfig> abilityLoader;
    co_await abilityLoader.LoadCo();
    abilityConfigs.clear();
    sortedAbilities.clear();
    for (const auto& config : abilityLoader.Found()) {
        abilityConfigs.push_back(config);
        // These raw pointers stay valid because abilityConfigs shares ownership of the same
        // objects. An entry without an Ability is left out here but can still be found by type, id
        // or sector.
        if (config->Ability) sortedAbilities.push_back(config.get());
    }
    // Stable, so abilities with equal SortOrder keep their loading order.
    std::ranges::stable_sort(sortedAbilities, {}, &PlayerShipAbilityConfig::SortOrder);
}

const PlayerShipConfigManager::Property* PlayerShipConfigManager::Find(ShipPropertyType type) const {
    const auto index = static_cast<size_t>(type);
    return index < properties.size() && properties[index] ? &*properties[index] : nullptr;
}

const PlayerShipPropertyConfig* PlayerShipConfigManager::GetPropertyConfigByType(
    ShipPropertyType type) const {
    const Property* property = Find(type);
    return property ? property->config.get() : nullptr;
}

double PlayerShipConfigManager::GetValue(ShipPropertyType type, int level) const {
    const Property* property = Find(type);
    return property ? property->value.At(level) : 0;
}

double PlayerShipConfigManager::GetCost(ShipPropertyType type, int level) const {
    const Property* property = Find(type);
    // Infinity exhausts any finite budget, so a loop that pays for levels ends here instead of
    // getting them for free.
    return property ? property->cost.At(level) : std::numeric_limits<double>::infinity();
}

const PlayerShipAbilityConfig* PlayerShipConfigManager::GetAbilityConfigByType(ShipAbilityType type) const {
    const auto found =
        std::ranges::find(abilityConfigs, type, [](const auto& config) { return config->Type; });
    return found == abilityConfigs.end() ? nullptr : found->get();
}

const PlayerShipAbilityConfig* PlayerShipConfigManager::GetAbilityConfigById(const std::string& id) const {
    for (const auto& config : abilityConfigs)
        if (config->Id == id) return config.get();
    return nullptr;
}

const PlayerShipAbilityConfig* PlayerShipConfigManager::GetAbilityUnlock(int sector) const {
    for (const auto& config : abilityConfigs)
        if (config->UnlockType == PlayerShipAbilityConfig::TechUnlockTypes::Sector &&
            config->UnlockSector == sector)
            return config.get();
    return nullptr;
}

}  // namespace velmora
