#include "core/config/boosts/PermanentBoostConfig.h"

namespace velmora {

REGISTER_RECORD(PermanentBoostConfig);

void PermanentBoostConfig::Fields(engine::FieldList& f) {
    f("Conditions", Conditions);
    f.Required("Type", Type);
    f.Required("Value", Value);
    f.Required("Cost", Cost);
    f("Chance", Chance);
}

}  // namespace velmora
