/*
 * Registers the reminder's record type; its behaviour is in the header.
 */
#include "core/config/events/LocalNotificationConfig.h"

namespace velmora {

REGISTER_RECORD(LocalNotificationConfig);

}  // namespace velmora
