#pragma once

// What credits improve on the ship, level by level: its machine gun, missiles, abilities and hull.

#include "core/ShipTypes.h"
#include "core/balancing/BalancingFormula.h"
#include "core/texts/LocalizableTextProperty.h"
#include "engine/Record.h"
#include "engine/graphics/Sprite.h"

namespace velmora {

/// The curves of a property alone.
struct PlayerShipUpgradeProperty {
    ShipPropertyType Type{};
    balancing::BalancingFormula Value;
    balancing::BalancingFormula Costs;

    void Fields(auto& f) { f.Required(FIELDS(Type, Value, Costs)); }
};

class PlayerShipPropertyConfig : public engine::Record {
public:
    void Fields(engine::FieldList& f);
    void Check(std::vector<std::string>& complaints) const override;

    ShipPropertyType Type{};
    int32_t UnlockSector = 0;
    std::shared_ptr<engine::Sprite> Image;
    std::shared_ptr<engine::Sprite> LockedImage;
    balancing::BalancingFormula Value;  // by level
    balancing::BalancingFormula Cost;   // by level, in credits
    LocalizableTextProperty Name;
    LocalizableTextProperty Description;
    LocalizableTextProperty PropertyName;  // of the value that grows: "DPS"
};

}  // namespace velmora
