/*
 * Swaps the model in one of six places once its paint is loaded. Each selection raises the try
 * count of its place, and the callback compares that number.
 */
#include "combat/ship/HangarShip.h"

#include "combat/ship/PlayerShipHelper.h"
#include "core/assets/AssetCache.h"
#include "core/config/ship/ShipColorStyleConfig.h"
#include "core/config/ship/ShipPartConfig.h"
#include "core/pools/PooledObjectManager.h"

namespace velmora {

REGISTER_COMPONENT(HangarShip);

void HangarShip::AssignPartAndColor(const ShipPartConfig& part, const ShipColorStyleConfig& color) {
    const WeakMaterialReference paint = PlayerShipHelper::PaintOf(part, color.Style);
    AssignedPartData& place = assignedParts.at(static_cast<size_t>(part.Type));
    // If the player picks a second colour during loading, tries is 2, and the callback of try 1
    // does nothing.
    const int thisTry = ++place.tries;
    AssetCache::Instance().Ensure(paint, engine::Callback<>::Do(this, [=, this, &place, &part] {
                                      if (place.tries != thisTry) return;
                                      // The same part in a new colour keeps its model and is only
                                      // painted again.
                                      if (place.Config != &part) PutOn(place, part);
                                      if (place.Model)
                                          PlayerShipHelper::Paint(*place.Model, paint, ShipLight::Menu);
                                  }));
}

void HangarShip::PutOn(AssignedPartData& place, const ShipPartConfig& part) {
    PooledObjectManager& pools = PooledObjectManager::Instance();
    if (place.Model) pools.ReleaseObject(*place.Model);
    place.Config = &part;
    // A part without a template leaves its place empty.
    place.Model = part.Template ? pools.GetObject(part.Template) : nullptr;
    if (place.Model) PlayerShipHelper::PutOn(*place.Model, *Container);
}

}  // namespace velmora
