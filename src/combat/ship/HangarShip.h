#pragma once

// The ship in the hangar. It shows each part and colour as soon as the player selects it.

#include <array>

#include "core/ShipTypes.h"
#include "engine/Object.h"

namespace velmora {

class ShipColorStyleConfig;
class ShipPartConfig;

class HangarShip : public engine::Component {
public:
    void Fields(engine::FieldList& f) { f.Required(FIELDS(Container)); }

    /// Shows them once the colour is loaded, unless the player has selected something else for the same place
    /// by then.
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
