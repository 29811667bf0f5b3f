/*
 * Registers permanent boosts, which need a Type, Value and Cost, while Conditions and Chance are
 * optional.
 */
#include "core/config/boosts/PermanentBoostConfig.h"

namespace velmora {

REGISTER_RECORD(PermanentBoostConfig);

void PermanentBoostConfig::Fields(engine::FieldList& f) {
    f.Required(FIELDS(Type, Value, Cost));
    f(FIELDS(Conditions, Chance));
}

}  // namespace velmora
