/*
 * Names the reward fields for the record system, none of them as required.
 */
#include "core/config/shop/RewardContents.h"

#include "core/config/ship/ShipPartConfig.h"

namespace velmora {

void RewardContents::Fields(engine::FieldList& f) { f(FIELDS(Currency, ItemType, Amount, ShipPart, Tier)); }

}  // namespace velmora
