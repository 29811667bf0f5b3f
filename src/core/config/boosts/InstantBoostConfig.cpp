#include "core/config/boosts/InstantBoostConfig.h"

namespace velmora {

REGISTER_RECORD(InstantBoostConfig);

void InstantBoostConfig::Fields(engine::FieldList& f) {
    f.Own("Id", Id);
    f.Required("Type", Type);
    f("Rarity", Rarity);
    f("Image", Image);
    f.Required("Amount", Amount);
    f("Duration", Duration);
    f("Probability", Probability);
    f("TimeFrame", TimeFrame);
    f("DrawsInTimeFrame", DrawsInTimeFrame);
    f.Required("Title", Title);
    f("Description", Description);
}

}  // namespace velmora
