/*
 * Splits the fields of an instant boost into its own Id, those a record must give and those it may
 * omit.
 */
#include "core/config/boosts/InstantBoostConfig.h"

namespace velmora {

REGISTER_RECORD(InstantBoostConfig);

void InstantBoostConfig::Fields(engine::FieldList& f) {
    f.Own(FIELDS(Id));
    f.Required(FIELDS(Type, Amount, Title));
    f(FIELDS(Rarity, Image, Duration, Probability, TimeFrame, DrawsInTimeFrame, Description));
}

}  // namespace velmora
