/*
 * Registers the record of a ship property, lists its fields and checks its data: no Type twice,
 * and a cost above zero.
 */
#include "core/config/ship/PlayerShipPropertyConfig.h"

#include "core/config/SanityChecks.h"

namespace velmora {

REGISTER_RECORD(PlayerShipPropertyConfig);

void PlayerShipPropertyConfig::Fields(engine::FieldList& f) {
    f.Required(FIELDS(Type, Value, Cost, Name));
    f(FIELDS(UnlockSector, Image, LockedImage, Description, PropertyName));
}

// The cost is sampled at five levels from 0 to 1000. Its comparison is negated so that a NaN from
// the formula is reported as well.
void PlayerShipPropertyConfig::Check(std::vector<std::string>& complaints) const {
    CheckUnique(*this, &PlayerShipPropertyConfig::Type, "Type", complaints);
    // With free levels, buying as many as possible would never end.
    for (const int32_t level : {0, 1, 10, 100, 1000})
        if (!(Cost.CalculateValue(level) > 0))
            complaints.push_back("level " + std::to_string(level) + " costs nothing");
}

}  // namespace velmora
