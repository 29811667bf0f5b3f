#include "core/config/progress/ObjectiveConfig.h"

namespace velmora {

REGISTER_RECORD(ObjectiveConfig);

void ObjectiveConfig::Fields(engine::FieldList& f) {
    f.Own("Id", Id);
    f.Required("Type", Type);
    f("Conditions", Conditions);
    f("IsIncremental", IsIncremental);
    f("FixedValue", FixedValue);
    f.Required("Values", Values);
    f.Required("Diamonds", Diamonds);
    f("Image", Image);
    f.Required("Description", Description);
}

}  // namespace velmora
