/*
 * Registers the record type of single shop items, whose fields the header lists.
 */
#include "core/config/shop/ShopItemConfig.h"

namespace velmora {

REGISTER_RECORD(ShopItemConfig);

}  // namespace velmora
