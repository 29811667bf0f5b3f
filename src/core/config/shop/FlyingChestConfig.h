#pragma once

// A chest that flies through the level, and what the player gets for catching it with a tap.

#include "core/HasUUID.h"
#include "core/ItemTypes.h"
#include "core/ShopTypes.h"
#include "core/config/events/EventConfig.h"
#include "core/texts/LocalizableTextProperty.h"
#include "core/time/TimeAmounts.h"
#include "engine/Record.h"
#include "engine/graphics/Sprite.h"

namespace velmora {

class FlyingChestConfig : public engine::Record, public HasUUID {
public:
    void Fields(engine::FieldList& f);
    void Check(std::vector<std::string>& complaints) const override;
    const std::string& GetUUID() const override { return Id; }

    std::string Id;
    std::shared_ptr<EventConfig> Event;  // for chests that come with an event only
    FlyingChestRarity Rarity{};
    FlyingChestType Type{};
    // What is in it, by its type:
    ConsumableItemType ItemType{};
    int32_t ItemAmount = 0;
    Currency CurrencyType{};
    double CurrencyAmount = 0;
    float CreditsUpgradeCount = 0;
    EnergyTypes EnergyType{};
    int32_t EnergyAmount = 0;

    float Chance = 0;  // weight among all chests
    util::Duration Cooldown;
    std::shared_ptr<engine::Sprite> Icon;
    LocalizableTextProperty Header;
    LocalizableTextProperty Description;
};

}  // namespace velmora
