#pragma once

// How each currency and each item looks and is called, and how energies refill.

#include <memory>

#include "core/OrderedMap.h"
#include "core/Reward.h"
#include "engine/Routine.h"
#include "rules/Manager.h"

namespace engine {
class Sprite;
}

namespace velmora {

class EnergyConfig;
class ItemConfig;

class ItemManager : public Manager<ItemManager> {
public:
    ItemManager();
    ~ItemManager() override;
    /// Call this before the database is opened, since its energies need their configuration.
    engine::Routine InitCo();

    // None for something that has no configuration.
    const ItemConfig* GetConfigByType(ConsumableItemType item) const;
    const ItemConfig* GetConfigByType(Currency currency) const;
    const EnergyConfig* GetConfigByType(EnergyTypes energy) const;
    const ItemConfig* GetConfigFor(const Reward& reward) const;
    std::shared_ptr<engine::Sprite> PictureOf(ConsumableItemType item) const;
    std::shared_ptr<engine::Sprite> PictureOf(Currency currency) const;
    const ItemConfig* ShipPartConfig() const { return shipPartConfig.get(); }

private:
    OrderedMap<ConsumableItemType, std::shared_ptr<const ItemConfig>> itemConfigs;
    OrderedMap<Currency, std::shared_ptr<const ItemConfig>> currencyConfigs;
    OrderedMap<EnergyTypes, std::shared_ptr<const EnergyConfig>> energyConfigs;
    std::shared_ptr<const ItemConfig> shipPartConfig;
};

}  // namespace velmora
