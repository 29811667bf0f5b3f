#pragma once

// The ship in the hangar. Each part and colour that the player tries is put on at once.

#include <array>

#include "core/ShipTypes.h"
#include "engine/Object.h"

namespace velmora {

class ShipColorStyleConfig;
class ShipPartConfig;

class HangarShip : public engine::Component {
public:
    void Fields(engine::FieldList& f) { f.Required("Container", Container); }

    /// As soon as the colour is loaded. What is tried later on the same place of the ship goes before it.
    void AssignPartAndColor(const ShipPartConfig& part, const ShipColorStyleConfig& color);

private:
    struct AssignedPartData {
        const ShipPartConfig* Config = nullptr;
        engine::Ref<engine::Object> Model;
        int tries = 0;
    };
    void PutOn(AssignedPartData& place, const ShipPartConfig& part);

    engine::Ref<engine::Object> Container;
    std::array<AssignedPartData, 6> assignedParts;  // by ShipPartType
};

}  // namespace velmora
