/*
 * Registers NotificationStyle as a record, in one source file only.
 */
#include "device/NotificationUtil.h"

namespace velmora {

REGISTER_RECORD(NotificationStyle);

}  // namespace velmora
