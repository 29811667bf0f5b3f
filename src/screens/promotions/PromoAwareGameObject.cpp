/*
 * Registers the component, whose behaviour is all inline in its class.
 */
#include "screens/promotions/PromoAwareGameObject.h"

namespace velmora::ui {

REGISTER_COMPONENT(PromoAwareGameObject);

}  // namespace velmora::ui
