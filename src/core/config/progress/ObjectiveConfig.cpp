/*
 * Registers the objective record and sets its required fields apart from those that may be left
 * out.
 */
#include "core/config/progress/ObjectiveConfig.h"

namespace velmora {

REGISTER_RECORD(ObjectiveConfig);

void ObjectiveConfig::Fields(engine::FieldList& f) {
    f.Own(FIELDS(Id));
    f.Required(FIELDS(Type, Values, Diamonds, Description));
    f(FIELDS(Conditions, IsIncremental, FixedValue, Image));
}

}  // namespace velmora
