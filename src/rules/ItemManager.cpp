/*
 * Loads the item and energy configurations and sorts them into one map per kind of key. The
 * lookups then return plain pointers into these maps, or null. InitCo also gives the database's
 * energies a way to find their configuration.
 */
#include "rules/ItemManager.h"

#include "core/config/AsyncConfigLoader.h"
#include "core/config/items/EnergyConfig.h"
#include "core/config/items/ItemConfig.h"
#include "gamedb/model/InventoryEnergy.h"

namespace velmora {

namespace {

/// Keeps the first configuration for each key.
template <class Key, class Config>
void Enter(OrderedMap<Key, std::shared_ptr<const Config>>& configs, Key key,
           const std::shared_ptr<Config>& config) {
    if (!configs.Has(key)) configs[key] = config;
}

// The map keeps its share in the configuration, so callers don't own the pointer and shouldn't
// hold it across another InitCo, which clears the maps.
template <class Key, class Config>
const Config* Find(const OrderedMap<Key, std::shared_ptr<const Config>>& configs, Key key) {
    const auto* config = configs.Find(key);
    return config ? config->get() : nullptr;
}

std::shared_ptr<engine::Sprite> ImageIn(const ItemConfig* config) { return config ? config->Image : nullptr; }

}  // namespace

ItemManager::ItemManager() = default;
ItemManager::~ItemManager() = default;

engine::Routine ItemManager::InitCo() {
    AsyncConfigLoader<ItemConfig> items;
    co_await items.LoadCo();
    // Cleared only after loading, so the earlier entries can still be found while the loader runs.
    itemConfigs.Clear();
    currencyConfigs.Clear();
    for (const auto& config : items.Found()) {
        if (config->Type == EventRewardType::Items) Enter(itemConfigs, config->ItemType, config);
        if (config->Type == EventRewardType::Currency) Enter(currencyConfigs, config->Currency, config);
        // All ship parts share one configuration. Here the last one found wins, whereas the maps
        // keep the first for each key.
        if (config->Type == EventRewardType::ShipParts) shipPartConfig = config;
    }

    AsyncConfigLoader<EnergyConfig> energies;
    co_await energies.LoadCo();
    energyConfigs.Clear();
    for (const auto& config : energies.Found()) Enter(energyConfigs, config->Type, config);
    // The function looks the manager up at each call, so it also sees configurations from a later
    // InitCo.
    transaction::db::InventoryEnergy::FindConfig = [](EnergyTypes type) {
        return Instance().GetConfigByType(type);
    };
}

const ItemConfig* ItemManager::GetConfigByType(ConsumableItemType item) const {
    return Find(itemConfigs, item);
}

const ItemConfig* ItemManager::GetConfigByType(Currency currency) const {
    return Find(currencyConfigs, currency);
}

const EnergyConfig* ItemManager::GetConfigByType(EnergyTypes energy) const {
    return Find(energyConfigs, energy);
}

std::shared_ptr<engine::Sprite> ItemManager::PictureOf(ConsumableItemType item) const {
    return ImageIn(GetConfigByType(item));
}

std::shared_ptr<engine::Sprite> ItemManager::PictureOf(Currency currency) const {
    return ImageIn(GetConfigByType(currency));
}

const ItemConfig* ItemManager::GetConfigFor(const Reward& reward) const {
    if (const auto* item = reward.If<ConsumableItemType>()) return GetConfigByType(*item);
    if (const auto* currency = reward.If<Currency>()) return GetConfigByType(*currency);
    // The part itself doesn't matter, only that the reward is one. The namespace is needed because
    // inside this class the plain name means the member function.
    return reward.If<const velmora::ShipPartConfig*>() ? ShipPartConfig() : nullptr;
}

}  // namespace velmora
